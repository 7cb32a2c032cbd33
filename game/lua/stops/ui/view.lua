-- A prefab as its script sees it: variables to write, events to listen to, and widgets by name.

local View = {}
View.__index = View

function View.New(visit, root)
  return setmetatable({ visit = visit, root = root }, View)
end

-- Writes variables, given by their names.
function View:Set(values)
  local variables = self.root:GetComponent(UIVariableTable)
  for name, value in pairs(values) do
    variables:FindVariable(name):SetValue(value)
  end
end

function View:Get(name)
  return self.root:GetComponent(UIVariableTable):FindVariable(name).ValueObject
end

-- Points an asset variable at a sprite of the stop, which its bind then loads.
function View:SetSprite(name, path)
  self.root:GetComponent(UIVariableTable):FindVariable(name):SetAsset("stops/ui", path .. ".png")
end

-- Runs a function as a coroutine for each event of a name. It replaces the one before it, as a recycled cell needs.
function View:On(event, f)
  local events = self.root:GetComponent(UIEventTable)
  events:ClearEvent(event)
  events:ListenEvent(event, function(...) self.visit:Run(f, ...) end)
end

-- A component of a named widget, or without a class its transform.
function View:Find(name, class)
  local widget = self.root:GetComponent(UINameTable):Find(name)
  return class and widget:GetComponent(class) or widget.Transform
end

-- Clicks a named button in the pointer's place, for playing the stop.
function View:Click(name)
  self:Find(name, reflect("Brennik.UIEventBindClick")):OnPointerClick(Engine.EventSystems.PointerEventData.New())
  Wait.Frame()
end

return View
