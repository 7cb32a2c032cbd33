-- The figure that walks over the hills, with the camera behind it. Dragging turns the camera; W, A, S and D walk.

local Maths = require("lib.maths")
local SeeThrough = require("tour.seethrough")
local Steering = require("tour.steering")
local Stride = require("lib.stride")
local Input, Key = Engine.Input, Engine.Key

local WalkSpeed, RunSpeed = 1.5, 5 -- metres a second
local TurnSpeed = 10
local DragTurn = 120               -- degrees for a drag over the height of the screen
local CameraDistance, LookHeight, CameraClearance = 4.8, 1.6, 0.8
local Border = 470                 -- metres from the centre; the terrain ends just beyond

local Hiker = {}
Hiker.__index = Hiker

function Hiker.New(visit, object)
  local self = setmetatable({ Transform = object.Transform, Yaw = 0, Pitch = 8 }, Hiker)
  self.mover = object:GetComponent(MoveableObject)
  self.animator = object:GetComponent(Engine.Animator)
  self.mover:SetMoveCallback(function() Stride.SetSpeed(self.animator, 0) end)
  self.eye = Engine.Camera.Main.Transform

  Steering.OnDrag(visit, function(x, y)
    self.Yaw = self.Yaw + x * DragTurn
    self.Pitch = Maths.Clamp(self.Pitch - y * DragTurn, -15, 60)
  end)

  visit:EachFrame(function() self:steer() end)
  visit:EachFrame(function() self:follow() end, LateUpdateBeat)
  SeeThrough.Start(visit, { "Scenery" }, function() return self:Head() end)
  return self
end

function Hiker:GroundAt(x, z)
  return self.mover:Height(GameLayers.Walkable, Vector3.New(x, 1, z))
end

function Hiker:Place(x, z)
  self.mover:SetPosition(x, 0, z)
end

function Hiker:WalkTo(x, z, speed)
  x, z = Maths.Clamp(x, -Border, Border), Maths.Clamp(z, -Border, Border)
  self.mover:RotateTo(x, self.Transform.Position.y, z, TurnSpeed, false)
  self.mover:MoveTo(x, 0, z, speed)
  Stride.SetSpeed(self.animator, speed)
end

function Hiker:steer()
  local right, ahead = Steering.Movement()
  local isSteered = right ~= 0 or ahead ~= 0
  if isSteered then
    local position, sin, cos = self.Transform.Position, math.sin(math.rad(self.Yaw)), math.cos(math.rad(self.Yaw))
    local speed = Input.IsDown(Key.LeftShift) and RunSpeed or WalkSpeed
    self:WalkTo(position.x + (right * cos + ahead * sin) * speed, position.z + (ahead * cos - right * sin) * speed, speed)
  elseif self.wasSteered then
    self.mover:StopMove()
    Stride.SetSpeed(self.animator, 0)
  end
  self.wasSteered = isSteered
end

function Hiker:Head()
  return self.Transform.Position + Vector3.New(0, LookHeight, 0)
end

function Hiker:follow()
  self.eye.LocalEulerAngles = Vector3.New(self.Pitch, self.Yaw, 0)
  local position = self:Head() - self.eye.Forward * CameraDistance
  position.y = math.max(position.y, self:GroundAt(position.x, position.z) + CameraClearance)
  self.eye.Position = position
end

return Hiker
