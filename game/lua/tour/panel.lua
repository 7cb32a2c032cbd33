-- The controls of a stop, in a window at the right edge. Labels are English and translated by game/texts.
-- Handlers run as coroutines of the visit, so they may wait. They aren't called for the initial value.

local Widgets = require("ui.widgets")
local Window = require("ui.window")

-- Frames for which Play leaves each setting in place. The quality levels take turns in them while shader variants are recorded.
local HoldFrames = 4

local TabsPerRow = 3

local Panel = {}
Panel.__index = Panel

function Panel.New(visit)
  return setmetatable({ visit = visit, pages = {}, players = {} }, Panel)
end

-- The transform below which the next control belongs. The window appears with the first one.
function Panel:Parent()
  if not self.window then
    self.window = Window.New(self.visit.Stop.Title, function() end)
    self.window:OpenAsDefault()
    self.tabs = Widgets.New("column", self.window.transform)
    self.tabs.GameObject:SetActive(false)
    self.visit:OnLeave(function() self.window:Destroy() end)
  end
  local page = self.pages[#self.pages]
  return page and page.transform or self.window.transform
end

-- Opens the window again after it was closed.
function Panel:Show()
  if self.window then
    self.window:OpenAsDefault()
  end
end

function Panel:ShowPage(number)
  for i, page in ipairs(self.pages) do
    page.transform.GameObject:SetActive(i == number)
    Widgets.Highlight(page.tab, i == number)
  end
end

-- Begins a tab that takes the following controls. The window has room for about 15 rows.
function Panel:Page(title)
  self:Parent()
  self.tabs.GameObject:SetActive(true)
  if #self.pages % TabsPerRow == 0 then
    self.tabRow = Widgets.New("row", self.tabs)
  end
  local number = #self.pages + 1
  self.pages[number] = {
    transform = Widgets.New("column", self.window.transform),
    tab = Widgets.Button(self.tabRow, title, function() self:ShowPage(number) end),
  }
  self:ShowPage(1)
  self:OnPlay(title, function() self:ShowPage(number) end)
end

-- Returns the text component, for Texts.Show.
function Panel:Note(text)
  return Widgets.Note(self:Parent(), text)
end

function Panel:Switch(label, isOn, change)
  local toggle = Widgets.Switch(self:Parent(), label, isOn, self:Handler(change))
  self:OnPlay(label, function()
    for _ = 1, 2 do
      toggle.IsOn = not toggle.IsOn
      self:Hold()
    end
  end)
  return toggle
end

function Panel:Slider(label, min, max, value, change)
  local slider = Widgets.Slider(self:Parent(), label, min, max, value, self:Handler(change))
  self:OnPlay(label, function()
    for _, step in ipairs({ min, max, slider.Value }) do
      slider.Value = step
      self:Hold()
    end
  end)
  return slider
end

-- One of several options, side by side; the handler gets its number. The label may be nil.
function Panel:Choice(label, options, chosen, change)
  if label then
    self:Note(label)
  end
  local show, buttons = Widgets.Choice(self:Parent(), options, chosen, self:Handler(change))
  self:OnPlay(label or options[1], function()
    for step = 1, #buttons do
      self:Click(buttons[(chosen + step - 1) % #buttons + 1])
    end
  end)
  return show
end

function Panel:Button(label, click)
  return self:AddButton(self:Parent(), label, click)
end

-- Buttons side by side, each given as { label, click }. Returns a list of them.
function Panel:Buttons(...)
  local row, buttons = Widgets.New("row", self:Parent()), {}
  for i, button in ipairs({ ... }) do
    buttons[i] = self:AddButton(row, button[1], button[2])
  end
  return buttons
end

-- Works each control through its widget, in the order of the panel, and leaves it as it was. Waits for each handler to end.
function Panel:Play()
  for _, player in ipairs(self.players) do
    self.Played = player.label
    player.play()
  end
  self.Played = nil
  self:ShowPage(1)
end

function Panel:AddButton(parent, label, click)
  local button = Widgets.Button(parent, label, self:Handler(click))
  self:OnPlay(label, function() self:Click(button) end)
  return button
end

function Panel:OnPlay(label, f)
  self.players[#self.players + 1] = { label = label, play = f }
end

function Panel:Handler(f)
  return function(...)
    self.running = self.visit:Run(f, ...)
  end
end

function Panel:Click(button)
  button.Click:Invoke()
  self:Hold()
end

function Panel:Hold()
  while self.running and coroutine.status(self.running) ~= "dead" do
    Wait.Frame()
  end
  for _ = 1, HoldFrames do
    Wait.Frame()
  end
end

return Panel
