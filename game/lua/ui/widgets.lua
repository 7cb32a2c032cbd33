-- What screens are put together from: instances of the templates in game/ui, filled with texts and functions.

local Assets = require("lib.assets")
local Texts = require("lib.texts")
local UI = Engine.UI

local Widgets = {}

local templates = {}

-- Loads all templates, so that widgets can be made without waiting.
function Widgets.Start()
  local names = {
    "badge", "button", "chat", "column", "dock", "hint", "input", "note", "progress", "row", "slider", "switch", "view", "window",
  }
  Assets.LoadAll("ui", names, Engine.GameObject, function(name, template)
    templates[name] = template
  end)
  Widgets.canvas = Engine.GameObject.Find("GameRoot/UILayer"):GetComponent(Engine.Canvas)
  Widgets.layer = Engine.GameObject.New("Safe area", Engine.RectTransform).Transform
  Widgets.layer:SetParent(Widgets.canvas.Transform, false)
  Wait.Run(function()
    while true do
      Widgets.FitToShape()
      Widgets.KeepOffNotch()
      Wait.Seconds(0.5)
    end
  end)
end

-- The width that a page of the menu needs. The layout for wide windows, which has more beside it, would be too small to read in an upright one.
local UprightWidth = 960

local uprightMoves, isUpright, wideLayout = {}, false, nil

local function move(widget, direction)
  widget.AnchoredPosition = widget.AnchoredPosition + uprightMoves[widget] * direction
end

-- Moves a widget while the window is upright, where there is no room beside its neighbour but some above or below it.
function Widgets.MoveWhenUpright(widget, x, y)
  uprightMoves[widget] = Vector2.New(x, y)
  if isUpright then
    move(widget, 1)
  end
end

-- Makes the canvas narrower, and so all that is on it larger, while the window is upright.
function Widgets.FitToShape()
  if isUpright == (Engine.Screen.Height > Engine.Screen.Width) then
    return
  end
  isUpright = not isUpright
  local scaler = Widgets.canvas:GetComponent(UI.CanvasScaler)
  wideLayout = wideLayout or scaler.ReferenceResolution
  scaler.ReferenceResolution = isUpright and Vector2.New(UprightWidth, wideLayout.y) or wideLayout
  for widget in pairs(uprightMoves) do
    if is_null(widget) then
      uprightMoves[widget] = nil
    else
      move(widget, isUpright and 1 or -1)
    end
  end
end

-- Fits the layer of all widgets into the part of the screen that no notch covers.
function Widgets.KeepOffNotch()
  local area, width, height = DeviceTool.GetScreenSafeArea2()
  -- The device may know nothing of an area, or measure it in the screen's pixels.
  width, height = width > 0 and width or Engine.Screen.Width, height > 0 and height or Engine.Screen.Height
  if area.Width == 0 then
    area = Engine.Rect.New(0, 0, width, height)
  end
  Widgets.layer.AnchorMin = Vector2.New(area.X / width, area.Y / height)
  Widgets.layer.AnchorMax = Vector2.New((area.X + area.Width) / width, (area.Y + area.Height) / height)
  Widgets.layer.SizeDelta = Vector2.New()
end

-- Instantiates a template below a transform and returns the instance's transform.
function Widgets.New(name, parent)
  local instance = templates[name]:Instantiate(parent or Widgets.layer)
  instance.Name = name
  return instance.Transform
end

-- The component of a class on a child.
function Widgets.Part(transform, path, class)
  return transform:Find(path):GetComponent(class)
end
local part = Widgets.Part

function Widgets.Button(parent, text, click)
  local button = Widgets.New("button", parent)
  Texts.Show(part(button, "Label", UI.Text), text)
  local control = button:GetComponent(UI.Button)
  if click then
    control:AddClickListener(click)
  end
  return control
end

-- Turns a button grey while a click on it would do nothing.
function Widgets.SetEnabled(button, isEnabled)
  if button.Interactable ~= isEnabled then
    button.Interactable = isEnabled
    button.GameObject:GetOrAddComponent(Engine.CanvasGroup).Alpha = isEnabled and 1 or 0.45
  end
end

-- Text that breaks into lines; what is said there can change at any time.
function Widgets.Note(parent, text)
  local note = Widgets.New("note", parent):GetComponent(UI.Text)
  if text then
    Texts.Show(note, text)
  end
  return note
end

-- Text on a dark ground at an edge of the screen, given as fractions of it. Returns the text component and the ground's object.
function Widgets.Badge(edge, offset)
  local badge = Widgets.New("badge")
  badge.AnchorMin, badge.AnchorMax, badge.Pivot, badge.AnchoredPosition = edge, edge, edge, offset
  return part(badge, "Text", UI.Text), badge.GameObject
end

function Widgets.Switch(parent, text, isOn, change)
  local switch = Widgets.New("switch", parent)
  local toggle, knob = switch:GetComponent(UI.Toggle), switch:Find("Track/Knob")
  local function moveKnob(on)
    knob.AnchoredPosition = Vector2.New(on and 9 or -9, 0)
  end
  Texts.Show(part(switch, "Label", UI.Text), text)
  toggle:SetIsOnWithoutNotify(isOn)
  moveKnob(isOn)
  toggle:AddValueChangedListener(function(on)
    moveKnob(on)
    change(on)
  end)
  return toggle
end

function Widgets.Slider(parent, text, min, max, value, change)
  local row = Widgets.New("slider", parent)
  local slider, readout = part(row, "Control", UI.Slider), part(row, "Value", UI.Text)
  local format = max - min >= 50 and "%.0f" or max - min >= 5 and "%.1f" or "%.2f"
  Texts.Show(part(row, "Label", UI.Text), text)
  slider.MinValue, slider.MaxValue = min, max
  slider:SetValueWithoutNotify(value)
  readout.text = format:format(value)
  slider:AddValueChangedListener(function(new)
    readout.text = format:format(new)
    change(new)
  end)
  return slider
end

local On, Off = Color.New(0.66, 0.32, 0.1, 0.95), Color.New(1, 0.81, 0.56, 0.09)

-- Shows a button as the chosen one, or as one of the others.
function Widgets.Highlight(button, isChosen)
  button:GetComponent(UI.Image).Color = isChosen and On or Off
end

-- Buttons side by side, in rows of three if they are more than four, of which one is chosen; the function gets its number.
-- Returns a function that moves the highlight, and the buttons.
function Widgets.Choice(parent, texts, chosen, change)
  local perRow = #texts > 4 and 3 or 4
  local row
  local buttons = {}
  local function show(number)
    for i, button in ipairs(buttons) do
      Widgets.Highlight(button, i == number)
    end
  end
  for i, text in ipairs(texts) do
    row = (i - 1) % perRow == 0 and Widgets.New("row", parent) or row
    buttons[i] = Widgets.Button(row, text, function()
      show(i)
      change(i)
    end)
  end
  show(chosen)
  return show, buttons
end

-- A line to write in. The function gets each text that was sent with the return key.
function Widgets.Input(parent, hint, send)
  local input = Widgets.New("input", parent)
  local field = input:GetComponent(UI.InputField)
  Texts.Show(part(input, "Hint", UI.Text), hint)
  field:AddEndEditListener(function(text)
    if text ~= "" and (Engine.Input.WentDown(Engine.Key.Return) or Engine.Input.WentDown(Engine.Key.KeypadEnter)) then
      field:SetTextWithoutNotify("")
      -- The field keeps the focus for the next line; Enter on an empty one, or Escape, leaves it.
      field:Activate()
      send(text)
    end
  end)
  return field
end

-- Whether the keyboard belongs to a line that is being written.
function Widgets.IsWriting()
  local events = Engine.EventSystems.EventSystem.Current
  local selected = events and events.Selected
  local field = selected and selected:GetComponent(UI.InputField)
  return field ~= nil and field.IsFocused or Engine.Gui.KeyboardFocus ~= 0
end

-- Returns a function that sets the bar, from 0 to 1.
function Widgets.Progress(parent)
  local progress = Widgets.New("progress", parent)
  local bar = progress:Find("Bar")
  return function(fraction)
    bar.AnchorMax = Vector2.New(fraction, 1)
  end, progress.GameObject
end

local fading = {}

-- Hides a widget that was shown for some seconds.
function Widgets.Hide(widget)
  if fading[widget] then
    fading[widget]:Stop()
    fading[widget] = nil
  end
  widget.GameObject:GetOrAddComponent(Engine.CanvasGroup).Alpha = 0
end

-- Shows a widget for some seconds; then it fades away.
function Widgets.ShowFor(seconds, widget)
  Widgets.Hide(widget)
  local group = widget:GetComponent(Engine.CanvasGroup)
  group.Alpha = 1
  fading[widget] = Tween.Tweens.DelayedCall(seconds, function()
    fading[widget] = group:DoAlpha(1, 0, 1):SetRealTime()
  end):SetRealTime()
end

-- Hides or shows all of the game's UI.
function Widgets.SetVisible(isVisible)
  local group = Widgets.canvas.GameObject:GetOrAddComponent(Engine.CanvasGroup)
  group.Alpha, group.BlocksRaycasts = isVisible and 1 or 0, isVisible
end

return Widgets
