-- Plays the wanderer's gaits at the rate at which it really covers ground, so that its feet don't slide.

local FaceLight = require("lib.facelight")
local Footsteps = require("lib.footsteps")

-- The speeds of the clips, and the one at which the controller changes between them, in metres a second.
local Stride = { Walk = 1.2, Run = 4 }
local GaitChange = 2

-- Anything faster is a placement, not a step.
local MaxSpeed = 20

-- Chooses the gait for a speed in metres a second, and the pace of its clip.
function Stride.SetSpeed(animator, speed)
  animator:SetFloat("speed", speed)
  animator:SetFloat("pace", speed / (speed > GaitChange and Stride.Run or Stride.Walk))
end

-- Returns a function to call in each UpdateBeat. That comes before the movers' step, so it sees the step of the previous frame;
-- whoever is just setting out passes the speed to come.
function Stride.Follow(transform, animator)
  Footsteps.Follow(transform, animator)
  local updateFaceLight = FaceLight.Follow(animator.Transform)
  local last = transform.Position
  local lastSpeed, lastDeltaTime = 0, 0
  return function(startSpeed)
    local position = transform.Position
    local measured = math.sqrt((position.x - last.x) ^ 2 + (position.z - last.z) ^ 2) / math.max(lastDeltaTime, 1e-4)
    measured = measured < MaxSpeed and measured or 0
    -- The short step that ends at a waypoint must not change the gait.
    local speed = math.max(measured, lastSpeed, startSpeed or 0)
    last, lastSpeed, lastDeltaTime = position, measured, Time.UnscaledDeltaTime
    Stride.SetSpeed(animator, speed)
    updateFaceLight()
  end
end

return Stride
