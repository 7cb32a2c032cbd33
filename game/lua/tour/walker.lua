-- A first-person camera: looks around where the pointer drags, and walks with W, A, S and D.

local Footsteps = require("lib.footsteps")
local Ground = require("lib.ground")
local Maths = require("lib.maths")
local Steering = require("tour.steering")
local Input, Key = Engine.Input, Engine.Key

local Speed, Hurry = 2.4, 2.2    -- metres a second, and how much faster the shift key makes it
local StepSeconds = 0.42
local TallestEye = 3             -- metres over the ground; from higher up one flies over everything
local PersonalSpace = 1.4        -- metres
local Arm = 0.9                  -- metres that one keeps from what is solid ahead, which would fill the view
local Turn = 90                  -- degrees for a drag over the height of the screen
local Steepest = 65              -- degrees
local Smoothness = 9             -- a higher one follows keys and pointer faster

local Walker = {}

-- Takes over the main camera for a visit. The optional function is called at the first move, and the camera keeps off the people, given
-- by their transforms. Returns a function that puts the camera at a position, with a pitch and a yaw.
function Walker.Start(visit, moved, people)
  Ground.Load(visit)
  local eye = Engine.Camera.Main.Transform
  local angles, right, ahead, sinceStep = eye.EulerAngles, 0, 0, 0
  local position, eyeHeight, pitch, yaw, shownPitch, shownYaw

  local function place(newPosition, newPitch, newYaw)
    position, pitch, yaw, shownPitch, shownYaw = newPosition, newPitch, newYaw, newPitch, newYaw
    eyeHeight = position.y - Ground.Height(position)
    eye.Position, eye.LocalEulerAngles = position, Vector3.New(pitch, yaw, 0)
  end
  place(eye.Position, Maths.DeltaAngle(0, angles.x), angles.y)

  Steering.OnDrag(visit, function(x, y)
    yaw = yaw + x * Turn
    pitch = Maths.Clamp(pitch - y * Turn, -Steepest, Steepest)
  end)

  local function walk(x, z, blend)
    if eyeHeight > TallestEye then
      position.x, position.z = position.x + x, position.z + z
      return
    end
    -- The hand goes first and slides along what is solid; the feet follow it, no faster than before.
    local fromX, fromZ, angle = position.x, position.z, math.rad(shownYaw)
    local armX, armZ = math.sin(angle) * Arm, math.cos(angle) * Arm
    local handX, handZ = Ground.Step(fromX, fromZ, armX + x, armZ + z)
    local wayX, wayZ = handX - armX - fromX, handZ - armZ - fromZ
    local pace = math.min(math.sqrt((x * x + z * z) / (wayX * wayX + wayZ * wayZ + 1e-9)), 1)
    position.x, position.z = Ground.Step(fromX, fromZ, wayX * pace, wayZ * pace)
    position.y = position.y + (Ground.Height(position) + eyeHeight - position.y) * blend
    if math.abs(position.x - fromX) + math.abs(position.z - fromZ) > 1e-3 then
      sinceStep = sinceStep + Time.DeltaTime
    end
    if sinceStep > StepSeconds then
      sinceStep = 0
      Footsteps.Play(position)
    end
  end

  local function makeWay()
    local x, z = position.x, position.z
    for _, person in ipairs(people or {}) do
      local other = person.Position
      x, z = Maths.KeepOff(x, z, other.x, other.z, PersonalSpace)
    end
    if x ~= position.x or z ~= position.z then
      position.x, position.z = Ground.Step(position.x, position.z, x - position.x, z - position.z)
      eye.Position = position
    end
  end

  visit:EachFrame(function()
    if eyeHeight < TallestEye then
      makeWay()
    end
    local blend = 1 - math.exp(-Smoothness * Time.DeltaTime)
    local keysRight, keysAhead = Steering.Movement()
    local speed = Speed * (Input.IsDown(Key.LeftShift) and Hurry or 1)
    right = right + (keysRight * speed - right) * blend
    ahead = ahead + (keysAhead * speed - ahead) * blend
    shownPitch, shownYaw = shownPitch + (pitch - shownPitch) * blend, shownYaw + (yaw - shownYaw) * blend
    local isStill = math.abs(right) + math.abs(ahead) < 0.01
    if isStill and math.abs(yaw - shownYaw) + math.abs(pitch - shownPitch) < 0.01 then
      return
    end
    if moved then
      moved()
      moved = nil
    end
    if not isStill then
      local angle = math.rad(shownYaw)
      local sin, cos = math.sin(angle) * Time.DeltaTime, math.cos(angle) * Time.DeltaTime
      walk(right * cos + ahead * sin, ahead * cos - right * sin, blend)
      eye.Position = position
    end
    eye.LocalEulerAngles = Vector3.New(shownPitch, shownYaw, 0)
  end)
  return place
end

return Walker
