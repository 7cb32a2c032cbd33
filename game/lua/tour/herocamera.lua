-- The follow camera. CameraFollow orbits the hero and stays above the ground; a boom below it pulls the camera in before walls, and
-- the rig turns to where there is more room.
-- Plants and pillars in the way thin out.

local Maths = require("lib.maths")
local SeeThrough = require("tour.seethrough")

local Orbit = { distance = 4.6, height = 1.35 }    -- metres
local CloseUp = { distance = 0.8, height = 1.52 }
local FollowRate, BoomRate, PullRate = 10, 10, 45   -- per second; the camera gives way to walls faster than it moves back
local WallClearance = 0.35                         -- metres
local LiftRange, Lift = 1.6, 0.8                   -- closer than this many metres the camera rises over the hero's head,
local BelowCentre = 10                             -- and tilts until she is at most this many degrees below the middle of the screen
local Room = 2                                     -- metres behind the hero for which the rig turns,
local TurnRate, Haste = 130, 6                     -- so many degrees a second, and so many times as fast at the wall,
local LookAside = math.rad(60)                     -- to the freer of the two sides
local Feelers, Spread = 9, math.rad(8)             -- on each side of the line of sight, for walls that are about to cross it
local Walls = bit.lshift(1, GameLayers.BigBuilding)

local Camera = {}
Camera.__index = Camera

local function newTransform(name)
  return Engine.GameObject.New(name).Transform
end

-- Hangs the main camera from a transform.
function Camera.Mount(parent)
  local eye = Engine.Camera.Main.Transform
  eye.Parent = parent
  eye.LocalPosition, eye.LocalEulerAngles = Vector3.New(0, 0, 0), Vector3.New(0, 0, 0)
end

-- Below some objects of the scene, plants and pillars thin out.
function Camera.New(visit, hero, roots)
  local rigTransform, boom, focus = newTransform("Rig"), newTransform("Boom"), newTransform("Focus")
  boom:SetParent(rigTransform, false)
  local rig = CameraFollow.Bind(rigTransform.GameObject)
  local self = setmetatable({ Rig = rig, hero = hero, focus = focus, boom = boom, view = Orbit, pull = 0 }, Camera)
  rig.Distance, rig.MinDistance, rig.MaxDistance = Orbit.distance, CloseUp.distance, 9
  rig.MinPitchAngle, rig.OriginAngle = 2, Vector2.New(7, -4)
  self:Resume()
  rig.Target = focus
  visit:EachFrame(function()
    -- The rig moves after the scripts, so it still stands where the previous frame left it.
    local distance = Vector3.Distance(rigTransform.Position, focus.Position)
    self:moveFocus()
    self:avoidWalls(distance)
  end, LateUpdateBeat)
  SeeThrough.Start(visit, roots, function() return focus.Position end)
  return self
end

-- Takes the main camera, as after a cut-scene.
function Camera:Resume()
  self.goal = self:wantedFocus()
  self.focus.Position = self.goal
  Camera.Mount(self.boom)
end

-- Looks the hero in the face, or returns to the usual distance.
function Camera:SetCloseUp(isCloseUp)
  self.view = isCloseUp and CloseUp or Orbit
  self.Rig.Distance = self.view.distance
  self.Rig:ChangeAngle(Vector2.New(7, self.hero.Transform.EulerAngles.y + 180))
end

function Camera:wantedFocus()
  return self.hero.Transform.Position + Vector3.New(0, self.hero:SeatLift() + self.view.height, 0)
end

-- The rig follows its target rigidly, so the target smooths out starts, kerbs and landings. The smoothing is solved exactly for a goal
-- that moves evenly during the frame; otherwise the lag would change with the length of each frame, which shows as jitter.
function Camera:moveFocus()
  local goal, step = self:wantedFocus(), FollowRate * math.max(Time.UnscaledDeltaTime, 1e-4)
  local lag = (goal - self.goal) / step
  self.focus.Position = goal - lag + (self.focus.Position - self.goal + lag) * math.exp(-step)
  self.goal = goal
end

-- The distance behind the focus that is clear of walls, or at an angle to that. The rays to the sides keep the near plane out of a
-- wall that is seen edge-on.
function Camera:freeDistance(distance, angle)
  local rig, origin = self.Rig.Transform, self.focus.Position
  local sin, cos = math.sin(angle), math.cos(angle)
  local back = (rig.Right * -sin - rig.Forward * cos) * (distance + WallClearance)
  local right, free = (rig.Right * cos - rig.Forward * sin) * WallClearance, distance
  for side = -1, 1 do
    local reach = Engine.Physics.FreeDistance(origin, back + right * side, distance + WallClearance, Walls)
    free = math.min(free, math.max(reach - WallClearance, 0))
  end
  return free
end

-- Without room behind the hero one would look down on her hair. While the player looks around, the rig doesn't turn against the hand.
function Camera:makeRoom(distance, free)
  local room = math.min(distance, Room) -- zoomed in she needs less
  if free >= room or self.view == CloseUp or GestureManager.Fingers.Count > 0 then
    return
  end
  local left, right = self:freeDistance(room, -LookAside), self:freeDistance(room, LookAside)
  if math.max(left, right) > free then
    local rate = TurnRate * (Haste + (1 - Haste) * free / room)
    self.Rig:Swipe((left > right and -1 or 1) * rate * Time.UnscaledDeltaTime, 0)
  end
end

-- The nearer a wall is to the line of sight, the more the boom shortens, so that little is left for when it has to do so at once.
function Camera:avoidWalls(distance)
  local free = self:freeDistance(distance, 0)
  self:makeRoom(distance, free)
  local needed, wanted = distance - free, 0
  for i = -Feelers, Feelers do
    wanted = math.max(wanted, (distance - self:freeDistance(distance, i * Spread)) * (1 - math.abs(i) / (Feelers + 1)))
  end
  local rate = wanted > self.pull and PullRate or BoomRate
  local eased = wanted + (self.pull - wanted) * math.exp(-rate * Time.UnscaledDeltaTime)
  self.pull = Maths.Clamp(needed, eased, distance)
  local rest = distance - self.pull
  local lift = Lift * Maths.Clamp(1 - rest / LiftRange, 0, self.pull / LiftRange)
  local tilt = math.max(math.deg(math.atan2(lift, rest)) - BelowCentre, 0)
  self.boom.LocalPosition, self.boom.LocalEulerAngles = Vector3.New(0, lift, self.pull), Vector3.New(tilt, 0, 0)
end

return Camera
