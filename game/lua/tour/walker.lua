-- A first-person camera: looks around where the pointer drags, and walks with W, A, S and D.

local Maths = require("lib.maths")
local Steering = require("tour.steering")
local Input, Key = Engine.Input, Engine.Key

local Speed, Hurry = 2.4, 2.2    -- metres a second, and how much faster the shift key makes it
local Turn = 90                  -- degrees for a drag over the height of the screen
local Steepest = 65              -- degrees
local Smoothness = 9             -- a higher one follows keys and pointer faster

-- Inside the walls: from the left to the right one, and from the back wall to the steps of the gate.
local Left, Right, Back, Front = -10, 10, -10.6, 10

-- The court's obstacles, in metres around their centres.
local Radii = {
  pine = 0.8, maple = 0.8, bamboo = 0.9, rock = 0.9, ["tall-rock"] = 0.9, pond = 3.1, bench = 0.9, ["tea-table"] = 1.1,
  ["stone-lantern"] = 0.7, ["lantern-post"] = 0.4,
}

local Walker = {}

local function findObstacles()
  local obstacles = {}
  for _, name in ipairs({ "Garden", "Lanterns" }) do
    local group = Engine.GameObject.Find(name)
    for i = 0, group and group.Transform.ChildCount - 1 or -1 do
      local child = group.Transform:GetChild(i)
      if Radii[child.Name] then
        local position = child.Position
        obstacles[#obstacles + 1] = { x = position.x, z = position.z, radius = Radii[child.Name] }
      end
    end
  end
  return obstacles
end

-- The nearest position in the court that is free.
local function clear(x, z, obstacles)
  for _, obstacle in ipairs(obstacles) do
    local dx, dz = x - obstacle.x, z - obstacle.z
    local distance = math.sqrt(dx * dx + dz * dz)
    if distance < obstacle.radius and distance > 0 then
      x, z = obstacle.x + dx / distance * obstacle.radius, obstacle.z + dz / distance * obstacle.radius
    end
  end
  return Maths.Clamp(x, Left, Right), Maths.Clamp(z, Back, Front)
end

-- Takes over the main camera for a visit; in the court it keeps within the walls. The optional function is called at the first move.
-- Returns a function that puts the camera at a position, with a pitch and a yaw.
function Walker.Start(visit, moved)
  local eye = Engine.Camera.Main.Transform
  local obstacles = not visit.Stop.Scene and findObstacles()
  local position, angles = eye.Position, eye.EulerAngles
  local pitch, yaw = angles.x > 180 and angles.x - 360 or angles.x, angles.y
  local shownPitch, shownYaw = pitch, yaw
  local right, ahead = 0, 0

  Steering.OnDrag(visit, function(x, y)
    yaw = yaw + x * Turn
    pitch = Maths.Clamp(pitch - y * Turn, -Steepest, Steepest)
  end)

  visit:EachFrame(function()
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
    local angle = math.rad(shownYaw)
    local sin, cos = math.sin(angle), math.cos(angle)
    if not isStill then
      position.x = position.x + (right * cos + ahead * sin) * Time.DeltaTime
      position.z = position.z + (ahead * cos - right * sin) * Time.DeltaTime
      if obstacles then
        position.x, position.z = clear(position.x, position.z, obstacles)
      end
      eye.Position = position
    end
    eye.LocalEulerAngles = Vector3.New(shownPitch, shownYaw, 0)
  end)

  return function(newPosition, newPitch, newYaw)
    position, pitch, yaw, shownPitch, shownYaw = newPosition, newPitch, newYaw, newPitch, newYaw
    eye.Position, eye.LocalEulerAngles = position, Vector3.New(pitch, yaw, 0)
  end
end

return Walker
