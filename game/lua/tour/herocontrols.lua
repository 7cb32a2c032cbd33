-- What pointer and keys do to the hero and to the camera rig.

local Steering = require("tour.steering")
local Widgets = require("ui.widgets")
local Input, Key = Engine.Input, Engine.Key

local Walls = bit.lshift(1, GameLayers.BigBuilding)
local WallGap = 0.5 -- metres

local ZoomPerPinch = 0.7
local SwipePerPixel = 0.4

local Controls = {}

-- A tap on a wall hits the ground behind it, but means the ground at its foot. What is small doesn't count: one taps past it.
local function beforeWalls(point)
  local eye = Engine.Camera.Main.Transform.Position
  local way, distance = point - eye, Vector3.Distance(point, eye)
  local isBehind, wall = Engine.Physics.Raycast(eye, way, nil, distance, Walls)
  return isBehind and wall.Point - way * (WallGap / distance) or point
end

-- The actions are functions by key, which run as coroutines.
function Controls.Start(visit, hero, rig, actions)
  Engine.Camera.Main.GameObject:GetOrAddComponent(ClickManager):ListenClickGround(function(hit) hero:GoTo(beforeWalls(hit.Point)) end)

  local function swipe(gesture)
    rig:Swipe(gesture.SwipeVector.x * SwipePerPixel, gesture.SwipeVector.y * SwipePerPixel)
  end
  GestureManager.Swipe = GestureManager.Swipe + swipe
  -- Two fingers, or the wheel, anywhere but over the UI.
  local function pinch(gesture)
    rig:Pinch(gesture.PinchDelta * ZoomPerPinch)
  end
  GestureManager.Pinch = GestureManager.Pinch + pinch
  visit:OnLeave(function()
    GestureManager.Swipe = GestureManager.Swipe - swipe
    GestureManager.Pinch = GestureManager.Pinch - pinch
  end)

  local wasSteered = false
  visit:EachFrame(function()
    if Widgets.IsWriting() then
      return
    end
    hero.Strolls = Input.IsDown(Key.LeftShift)
    local right, ahead = Steering.Movement()
    local isSteered = right ~= 0 or ahead ~= 0
    if isSteered then
      local heading = math.rad(rig.Transform.EulerAngles.y) + math.atan2(right, ahead)
      hero:Steer(math.sin(heading), math.cos(heading))
    elseif wasSteered then
      hero:SlowDown()
    end
    wasSteered = isSteered
    for key, action in pairs(actions) do
      if Input.WentDown(key) then
        visit:Run(action)
      end
    end
  end)
end

return Controls
