-- What is always on the screen: the frame counter and the dock.

local Texts = require("lib.texts")
local Widgets = require("ui.widgets")
local UI = Engine.UI

local Hud = {}

-- How often the counter is written, in seconds.
local CounterInterval = 0.2

-- While this is set, live counters stand still. Each new text is a new string, so a frame that writes one isn't a steady frame.
Hud.AreCountersPaused = false

local function showFrames()
  local note = Widgets.Badge(Vector2.New(0, 1), Vector2.New(20, -12))
  local frames, time, interval = 0, 0, 0
  UpdateBeat:Add(function()
    frames, time = frames + 1, time + Time.UnscaledDeltaTime
    if time > interval and not Hud.AreCountersPaused then
      note.text = I18N.GetString("Frame {0} · {1} a second", Engine.Time.FrameCount, math.floor(frames / time + 0.5))
      frames, time, interval = 0, 0, CounterInterval
    end
  end)
end

local hint

-- Takes the line over the dock away.
function Hud.Hush()
  if hint then
    Widgets.Hide(hint)
  end
end

-- Shows a line over the dock for some seconds, or until the next one. It takes an English text and values, like Texts.Show.
function Hud.Say(seconds, text, ...)
  if not hint then
    hint = Widgets.New("hint")
    Widgets.MoveWhenUpright(hint, 0, 46)
  end
  Texts.Show(Widgets.Part(hint, "Text", UI.Text), text, ...)
  Widgets.ShowFor(seconds, hint)
end

-- Shows the dock. Its buttons stand in the template; here they get their texts and what a click does.
function Hud.Start(buttons)
  showFrames()
  local dock = Widgets.New("dock")
  for name, button in pairs(buttons) do
    Texts.Show(Widgets.Part(dock, name .. "/Label", UI.Text), button[1])
    Widgets.Part(dock, name, UI.Button):AddClickListener(button[2])
  end
end

return Hud
