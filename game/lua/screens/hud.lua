-- What is always on the screen: the frame counter and the dock.

local Assets = require("lib.assets")
local Texts = require("lib.texts")
local Widgets = require("ui.widgets")
local UI = Engine.UI

local Hud = {}

-- How often the counter is written, in seconds.
local CounterInterval = 0.2

local function showFrames()
  local note = Widgets.Note()
  local place = note.RectTransform
  place.AnchorMin, place.AnchorMax, place.Pivot = Vector2.New(0, 1), Vector2.New(0, 1), Vector2.New(0, 1)
  place.AnchoredPosition, place.SizeDelta = Vector2.New(22, -18), Vector2.New(320, 24)
  local frames, time = 0, 0
  UpdateBeat:Add(function()
    frames, time = frames + 1, time + Time.UnscaledDeltaTime
    if time >= CounterInterval then
      note.text = I18N.GetString("Frame {0} · {1} a second", Engine.Time.FrameCount, math.floor(frames / time + 0.5))
      frames, time = 0, 0
    end
  end)
end

local hint, fading

-- Shows a line over the dock for some seconds, or until the next one.
function Hud.Say(text, seconds)
  hint = hint or Widgets.New("hint")
  hint:GetComponent(UI.Text).text = text
  local group = hint:GetComponent(Engine.CanvasGroup)
  group.Alpha = 1
  if fading then
    Wait.Stop(fading)
  end
  fading = Wait.Run(function()
    Wait.Seconds(seconds)
    group:DoAlpha(1, 0, 1)
  end)
end

-- Buttons from left to right: the name of an icon, a text and what a click does.
function Hud.Start(buttons)
  showFrames()
  local dock = Widgets.New("dock")
  for _, button in ipairs(buttons) do
    local icon, text, click = unpack(button)
    local made = Widgets.New("dock-button", dock)
    Widgets.Part(made, "Icon", UI.Image).Sprite = Assets.Load("ui", "ui/icons/" .. icon .. ".png", Engine.Sprite)
    Texts.Show(Widgets.Part(made, "Label", UI.Text), text)
    made:GetComponent(UI.Button):AddClickListener(click)
  end
end

return Hud
