-- The joystick, or the keys, walk the wanderer over the court's navigation mesh. The camera stays in place and turns after the wanderer.

local Maths = require("lib.maths")
local Ground = require("lib.ground")
local Keys = require("tour.steering")
local Stride = require("lib.stride")
local Widgets = require("ui.widgets")

local StickRadius = 60       -- as in hero.prefab
local DeerMargin = 0.9       -- metres around the deer that the wanderer keeps out of
local RunningTilt = 0.8      -- the fraction of the radius from which the wanderer runs
local NearestToCamera = 3.5  -- metres
local FreeDegrees = 18       -- how far from the middle of the screen the wanderer may be before the camera turns
local TurnRate = 10

local Steering = {}

local function step(wanderer, eye, heading, metres)
  local position, radians = wanderer.Position, math.rad(heading)
  local x, z = Ground.Step(position.x, position.z, math.sin(radians) * metres, math.cos(radians) * metres)
  if (x - eye.Position.x) ^ 2 + (z - eye.Position.z) ^ 2 > NearestToCamera ^ 2 then
    wanderer.Position = Vector3.New(x, Ground.Height(Vector3.New(x, position.y + 1, z)), z)
  end
  local yaw = wanderer.EulerAngles.y
  wanderer.EulerAngles = Vector3.New(0, yaw + Maths.DeltaAngle(yaw, heading) * math.min(TurnRate * Time.DeltaTime, 1), 0)
end

local function keepInView(wanderer, eye)
  local angles, offset = eye.EulerAngles, wanderer.Position - eye.Position
  local aside = Maths.DeltaAngle(angles.y, math.deg(math.atan2(offset.x, offset.z)))
  local excess = aside - Maths.Clamp(aside, -FreeDegrees, FreeDegrees)
  eye.EulerAngles = Vector3.New(angles.x, angles.y + excess, 0)
end

function Steering.Start(visit, joystick, wanderer, deer)
  Ground.Load(visit)
  NavMeshFindWay.SetBlockWall(deer.x - DeerMargin, deer.z - DeerMargin, deer.x + DeerMargin, deer.z + DeerMargin)
  local stickRight, stickAhead = 0, 0
  joystick:AddDragUpdateListener(function(x, y) stickRight, stickAhead = x / StickRadius, y / StickRadius end)
  joystick:AddDragEndListener(function() stickRight, stickAhead = 0, 0 end)

  local eye = Engine.Camera.Main.Transform
  local stride = Stride.Follow(wanderer, Widgets.Part(wanderer, "Model", Engine.Animator))
  visit:EachFrame(function()
    local right, ahead = Keys.Movement()
    right, ahead = right + stickRight, ahead + stickAhead
    local tilt = math.sqrt(right ^ 2 + ahead ^ 2)
    if tilt > 0 then
      local speed = (visit.Player.AlwaysRuns or tilt > RunningTilt) and Stride.Run or Stride.Walk
      step(wanderer, eye, eye.EulerAngles.y + math.deg(math.atan2(right, ahead)), speed * Time.DeltaTime)
      keepInView(wanderer, eye)
    end
    stride()
  end)
end

-- Holds the stick to the right for a moment; the name plate has to come along.
function Steering.Play(joystick, plate)
  local before = plate.AnchoredPosition.x
  joystick.OnDragUpdate(StickRadius, 0)
  Wait.Seconds(0.3)
  joystick.OnDragEnd(StickRadius, 0)
  assert(plate.AnchoredPosition.x > before + 50)
  assert(Ground.Step(10, -3, 4, 1) < 10.6, "A long frame leads through the wall.")
end

return Steering
