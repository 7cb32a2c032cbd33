-- Short forms for the variable, event and name tables on the root of a screen.

local Texts = require("lib.texts")

local Tables = {}
Tables.__index = Tables

function Tables.Of(visit, root)
  return setmetatable({ visit = visit, root = root }, Tables)
end

-- For a new instance: the English texts that its prefab holds follow the player's language from now on.
function Tables.Open(visit, root)
  for _, text in iter(root:GetComponentsInChildren(Engine.UI.Text, true)) do
    if text.text:find("%a") then
      Texts.Show(text, text.text)
    end
  end
  return Tables.Of(visit, root)
end

function Tables:Get(name)
  return self.root:GetComponent(UIVariableTable):FindVariable(name).ValueObject
end

function Tables:Set(name, value)
  self.root:GetComponent(UIVariableTable):FindVariable(name):SetValue(value)
end

-- Listens to an event until the stop is left.
function Tables:On(name, f)
  local handle = self.root:GetComponent(UIEventTable):ListenEvent(name, f)
  self.visit:OnLeave(function() handle:Dispose() end)
end

-- The transform of a named widget, or its component of a class.
function Tables:Find(name, class)
  local widget = self.root:GetComponent(UINameTable):Find(name)
  return class and widget:GetComponent(class) or widget.Transform
end

-- Clicks a named widget as the pointer would.
function Tables:Click(name)
  self:Find(name, UIEventBindClick):OnPointerClick(Engine.EventSystems.PointerEventData.New())
  Wait.Frame()
end

return Tables
