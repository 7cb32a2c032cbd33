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
-- who knows the speed of the next one passes it.
function Stride.Follow(transform, animator)
  Footsteps.Follow(transform, animator)
  local updateFaceLight = FaceLight.Follow(animator.Transform)
  local last = transform.Position
  local lastDeltaTime = 0
  return function(nextSpeed)
    local position = transform.Position
    local measured = math.sqrt((position.x - last.x) ^ 2 + (position.z - last.z) ^ 2) / math.max(lastDeltaTime, 1e-4)
    last, lastDeltaTime = position, Time.UnscaledDeltaTime
    Stride.SetSpeed(animator, nextSpeed or measured < MaxSpeed and measured or 0)
    updateFaceLight()
  end
end

return Stride
