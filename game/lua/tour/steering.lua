-- The keys and the pointer with which the player walks and looks around.

local Widgets = require("ui.widgets")
local Input, Key = Engine.Input, Engine.Key

local Steering = {}

local function axis(forward, backward)
  return (Input.IsDown(forward) and 1 or 0) - (Input.IsDown(backward) and 1 or 0)
end

-- W, A, S and D as two numbers from -1 to 1: to the right and ahead. Both are 0 while the player types.
function Steering.Movement()
  if Widgets.IsWriting() then
    return 0, 0
  end
  return axis(Key.D, Key.A), axis(Key.W, Key.S)
end

-- Calls the function for drags that no widget takes, with their x and y in screen heights, until the visit ends.
function Steering.OnDrag(visit, dragged)
  local view = Widgets.New("view")
  visit:Own(view.GameObject)
  view.SiblingIndex = 0
  view:GetComponent(EventTriggerListener):AddDragListener(function(data)
    dragged(data.Delta.x / Engine.Screen.Height, data.Delta.y / Engine.Screen.Height)
  end)
end

return Steering
