-- The panel at the right edge. Only one is open at a time, and it closes what a screen has opened below it.

local Texts = require("lib.texts")
local Widgets = require("ui.widgets")
local UI = Engine.UI

local Window = {}
Window.__index = Window

local opened

-- The window that is shown while no other one is.
local default

-- A window is filled when it is opened for the first time: the function gets the transform that its widgets belong below.
function Window.New(title, fill)
  return setmetatable({ title = title, fill = fill }, Window)
end

-- What a screen does when a window opens; the screen sets it.
function Window.OnOpen() end

function Window.CloseAny()
  if opened then
    opened:Close()
  end
end

function Window:Open()
  Window.OnOpen()
  if opened then
    opened.transform.GameObject:SetActive(false)
  end
  opened = self
  if not self.transform then
    self.transform = Widgets.New("window")
    self.transform.Name = self.title
    Texts.Show(Widgets.Part(self.transform, "Head/Title", UI.Text), self.title)
    Widgets.Part(self.transform, "Head/Close", UI.Button):AddClickListener(function() self:Close() end)
    self.fill(self.transform)
  end
  self.transform.GameObject:SetActive(true)
  self.transform:GetComponent(Engine.CanvasGroup):DoAlpha(0, 1, 0.15):SetRealTime()
end

-- Opens the window, and again whenever another one closes, until it is closed itself.
function Window:OpenAsDefault()
  default = self
  self:Open()
end

function Window:Close()
  if default == self then
    default = nil
  end
  if opened ~= self then
    return
  end
  opened = nil
  self.transform.GameObject:SetActive(false)
  if default then
    default:Open()
  end
end

function Window:Destroy()
  self:Close()
  Engine.EngineObject.Destroy(self.transform.GameObject)
  self.transform = nil
end

function Window:Toggle()
  if opened == self then
    self:Close()
  else
    self:Open()
  end
end

return Window
