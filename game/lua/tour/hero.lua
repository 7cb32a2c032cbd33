-- The player's actor: walks along paths, jumps, flies, rides and attacks. Functions that take time wait, so call them in a coroutine.

local Maths = require("lib.maths")
local Assets = require("lib.assets")
local Ground = require("lib.ground")
local Mount = require("tour.mount")
local Stride = require("lib.stride")

local RideSpeed = 6                     -- metres a second
local SeatLift = 0.4                    -- metres
local TurnSpeed, MountTurnSpeed = 12, 5
local Braking = 16                      -- metres a second, for each second
local HopSeconds = 0.25                 -- into the saddle; as long as the controller takes between standing and riding
local FlyHeight, ClimbSpeed = 3.6, 5    -- metres, which clears the walls, and metres a second
local LookAhead, ReturnRange = 1.2, 4   -- metres; in flight it leads over walls, and how far off the mesh a landing may be
local ClickRange = 2                    -- metres off the mesh, as for paths
local ShortestStep = 0.02               -- metres
local LandingTolerance = 0.2            -- metres off the mesh
local LeapSeconds = 0.94                -- from the ground to the ground
local MoveCompleted = 1
local Status = { Grounded = 0, Jumping = 1, Flying = 2 }

local Hero = {}
Hero.__index = Hero

local function distance(x1, z1, x2, z2)
  return math.sqrt((x2 - x1) ^ 2 + (z2 - z1) ^ 2)
end

function Hero.New(transform)
  local model = transform:Find("Model")
  local self = setmetatable({
    Transform = transform,
    Model = model,
    Mover = transform:GetComponent(MoveableObject),
    animator = model:GetComponent(Engine.Animator),
    jump = Assets.Load("figure", "jump.asset", ActorQingGongObject),
    leap = Assets.Load("figure", "leap.asset", ActorQingGongObject),
    waypoints = {},
    altitude = 0,
    IsFlying = false,
    IsRiding = false,
  }, Hero)
  model:GetComponent(Flexbone):InitFlexbone(RoleType.Woman, 60, 0.2, 0.08, 0.1, 0.6, 0.03, 0, -0.002, 0, 0, 0, 0)
  self.mount = Mount.New(self.Mover, model, transform:Find("Deer"))
  self.stride = Stride.Follow(transform, self.animator)
  self.Mover.MinFlyHeight = 0
  self.Mover:SetMoveCallback(function(code)
    self.isMoving, self.hasArrived = false, code == MoveCompleted
  end)
  self.Mover:SetStateChangeCallBack(function()
    if self.Mover.IsOnGround then
      self:land()
    end
  end)
  return self
end

-- Call it in each frame, after the controls.
function Hero:Update()
  self:followPath()
  self:hover()
  -- A cut-scene that takes her out of the saddle shows nothing of that.
  self.mount:Update(self.IsRiding and (self.mount.Progress > 0 or self:isFree()), self.IsBusy and 0 or HopSeconds)
  local pace = self.isMoving and self:pace()
  if pace then
    self.Mover:SetSpeed(pace)
  end
  self.stride(pace)
  self.animator:SetInteger("status", self.altitude > 0 and Status.Flying or self.Mover.IsOnGround and Status.Grounded or Status.Jumping)
end

function Hero:Speed()
  return self.IsRiding and RideSpeed or self.Strolls and Stride.Walk or Stride.Run
end

-- How much higher than on foot the hero's head is.
function Hero:SeatLift()
  return self.IsRiding and SeatLift or 0
end

function Hero:IsMoving()
  return self.isMoving or #self.waypoints > 0
end

-- Sets out along a path round whatever is in the way; false if there is no path.
function Hero:GoTo(point)
  if self.IsRiding then
    local _, x, z = NavMeshFindWay.GetWalkablePosByXZ(point.x, point.z, ClickRange, 0)
    x, z = Mount.FindRoom(x, z)
    point = { x = x, z = z }
  end
  local waypoints = not self.IsBusy and self.Mover.IsOnGround and Ground.Path(self.Transform.Position, point)
  if waypoints then
    self.destination = point
    self.waypoints, self.hasArrived = self.IsFlying and { waypoints[#waypoints] } or waypoints, true
  end
  return waypoints and true or false
end

-- Takes a step in a world direction; at an obstacle it slides along the edge of the navigation mesh.
function Hero:Steer(x, z)
  if not self.Mover.IsOnGround then
    self.Mover:AdjustMoveMent(x, z)
  elseif not self.IsBusy then
    local position = self.Transform.Position
    local isFound, toX, toZ = true
    if self.IsFlying then
      isFound, toX, toZ = NavMeshFindWay.GetWalkablePosByXZ(position.x + x * LookAhead, position.z + z * LookAhead, ReturnRange, 0)
    else
      toX, toZ = Ground.Step(position.x, position.z, x * LookAhead, z * LookAhead)
    end
    if self.IsRiding then
      toX, toZ = Mount.FindRoom(toX, toZ)
    end
    self.waypoints, self.destination = {}, nil
    if isFound then
      self:moveTo(toX, toZ)
    end
  end
end

-- Ends a way that was steered.
function Hero:SlowDown()
  if self.isMoving then
    local position, way = self.Transform.Position, self:pace() ^ 2 / (2 * Braking) / math.max(self:distanceToGoal(), 0.01)
    self:moveTo(position.x + (self.goalX - position.x) * way, position.z + (self.goalZ - position.z) * way)
  end
end

function Hero:Halt()
  self.waypoints = {}
  self.Mover:StopMove()
end

-- The speed with which a jump that begins now lands no further than where the hero is going.
function Hero:leapSpeed()
  if not self:IsMoving() then
    return 0
  end
  local speed = self.isMoving and self:pace() or self:Speed()
  local isOnLastLeg = self.destination and #self.waypoints == 0
  return isOnLastLeg and math.min(speed, self:distanceToGoal() / LeapSeconds) or speed
end

function Hero:Jump()
  if not self:CanAct() then
    return
  end
  local speed = self:leapSpeed()
  self.Mover.JumpHorizonSpeed = speed
  self.leap.HorizonCurve = Engine.AnimationCurve.Linear(0, speed, 1, speed)
  self.resumesAt = self:IsMoving() and self.destination
  self.Mover:Jump(self.isMoving and self.leap or self.jump)
  self.waypoints, self.IsBusy, self.isJumping = {}, true, true
  while self.isJumping do
    Wait.Frame()
  end
end

-- A jump on the way to a clicked point doesn't end the way there.
function Hero:land()
  if self.isJumping then
    self.IsBusy, self.isJumping = false, false
    if self.resumesAt then
      self:GoTo(self.resumesAt)
    end
  end
end

function Hero:SetFlying(isFlying)
  if isFlying then
    self:SetRiding(false)
  end
  self.IsFlying = isFlying
end

function Hero:SetRiding(isRiding)
  self.IsRiding = isRiding
  self.IsFlying = self.IsFlying and not isRiding
  if self.destination and self:IsMoving() then
    self:GoTo(self.destination)
  end
end

-- Strikes at a target from where it stands, and waits until the projectile has hit. Returns whether it did.
function Hero:Attack(target, hurtPoint)
  if not self:CanAct() then
    return false
  end
  self:Halt()
  self.IsBusy = true
  self.Mover:RotateTo(target.Position, 2 * TurnSpeed, false)
  local controller, hasHit = self.Model:GetComponent(ActorController), false
  local listener = self.animator:ListenEvent("strike", function()
    controller:PlayProjectile("palm", target, hurtPoint, function()
      -- The projectile may outlive the scene.
      if not is_null(controller) then
        controller:PlayHurtShow("palm", target, hurtPoint, function() hasHit = true end)
      end
    end)
  end)
  self.animator:SetTrigger("attack")
  -- A mount or a flight may cut the clip short before its strike.
  while not hasHit and not self.IsRiding and not self.IsFlying do
    Wait.Frame()
  end
  listener:Dispose()
  self.IsBusy = false
  return hasHit
end

-- Whether the hero is on foot and can jump or strike.
function Hero:CanAct()
  return self:isFree() and self.mount.Progress == 0
end

function Hero:isFree()
  return not self.IsBusy and self.altitude <= 0 and self.Mover.IsOnGround
end

-- The speed of this frame's step, which is lower in a sharp turn and before the end of the way.
function Hero:pace()
  local position, forward, left = self.Transform.Position, self.Transform.Forward, self:distanceToGoal()
  local speed = #self.waypoints > 0 and self:Speed() or math.min(self:Speed(), math.sqrt(2 * Braking * left))
  local facing = ((self.goalX - position.x) * forward.x + (self.goalZ - position.z) * forward.z) / math.max(left, 0.01)
  return speed * (1 + facing) / 2
end

function Hero:moveTo(x, z)
  self.goalX, self.goalZ = x, z
  if self:distanceToGoal() < ShortestStep then
    self.Mover:StopMove()
    self.hasArrived = true
    return
  end
  self.isMoving, self.hasArrived = true, false
  self.Mover:RotateTo(x, 0, z, self.IsRiding and MountTurnSpeed or TurnSpeed, false)
  self.Mover:MoveTo(x, 0, z, self:Speed())
end

function Hero:distanceToGoal()
  local position = self.Transform.Position
  return distance(position.x, position.z, self.goalX, self.goalZ)
end

-- Whether this frame's step would end at the point that the hero is heading for. Turning early keeps the speed even.
function Hero:isAboutToArrive()
  return self.isMoving and self:distanceToGoal() < self:Speed() * Time.UnscaledDeltaTime
end

function Hero:followPath()
  while #self.waypoints > 0 and (self.hasArrived or self:isAboutToArrive()) do
    local waypoint = table.remove(self.waypoints, 1)
    self:moveTo(waypoint.x, waypoint.z)
  end
  if not self.isMoving and #self.waypoints > 0 then
    self.waypoints = {}
  end
end

-- True above walkable ground; above a wall or the pond the hero heads for the nearest.
function Hero:findLanding()
  local position = self.Transform.Position
  local isFound, x, z = NavMeshFindWay.GetWalkablePosByXZ(position.x, position.z, ReturnRange, 0)
  if not isFound or distance(position.x, position.z, x, z) < LandingTolerance then
    return true
  end
  if not self.isMoving then
    self:moveTo(x, z)
  end
  return false
end

function Hero:hover()
  local mover, wanted = self.Mover, self.IsFlying and FlyHeight or 0
  if self.altitude == wanted or not mover.IsOnGround or self.mount.Progress > 0 then
    return
  end
  if wanted == 0 and not self:findLanding() then
    return
  end
  local step = ClimbSpeed * Time.DeltaTime
  self.altitude = Maths.MoveTowards(self.altitude, wanted, step)
  mover.IsFly = self.altitude > 0
  mover.SetFlyHeight = self.altitude
end

return Hero
