-- The hero's deer. It appears below her while she hops into the saddle, keeps its head out of walls, and follows the slope of the ground.

local Maths = require("lib.maths")

local HopHeight = 0.15                      -- metres
local Reach = 0.8                           -- metres from the edge of the navigation mesh, where its head is clear of what is solid
local Legs, Probe = 0.44, 1.2               -- metres from its middle, and how far above and below them the ground may be
local Axes = { { 1, 0 }, { 0, 1 }, { math.sqrt(0.5), math.sqrt(0.5) }, { math.sqrt(0.5), -math.sqrt(0.5) } }
local LeanRate = 10                         -- per second
local Grounds = MoveableObject.GetMaskByWalkableLevel(-1)
local Down = Vector3.New(0, -1, 0)

local Mount = {}
Mount.__index = Mount

-- The figure and the deer are children of what moves.
function Mount.New(mover, figure, deer)
  return setmetatable({
    mover = mover, figure = figure, deer = deer, seat = deer:FindByName("Seat"),
    attachment = figure:GetComponent(ActorAttachment), Progress = 0, isWanted = false, lean = 0,
  }, Mount)
end

-- How far one can walk from a point in a direction, at most twice the reach.
local function freeWay(x, z, right, ahead)
  local endX, endZ = NavMeshFindWay.GetLineEndXY(x, z, x + 2 * Reach * right, z + 2 * Reach * ahead, 0)
  return (endX - x) * right + (endZ - z) * ahead
end

-- The nearest point around which the deer can turn; the middle of a passage that is too narrow for that.
function Mount.FindRoom(x, z)
  for _, axis in ipairs(Axes) do
    local right, ahead = axis[1], axis[2]
    local front, back = freeWay(x, z, right, ahead), freeWay(x, z, -right, -ahead)
    local middle = (front - back) / 2
    local step = Maths.Clamp(0, math.min(Reach - back, middle), math.max(front - Reach, middle))
    x, z = x + right * step, z + ahead * step
  end
  return x, z
end

function Mount:change(isWanted, seconds)
  self.isWanted, self.start = isWanted, Vector3.New(0, 0, 0)
  local before = self.mover.Transform.Position
  if isWanted then
    local x, z = Mount.FindRoom(before.x, before.z)
    self.mover:SetPosition(x, 0, z)
    self.start = self.mover.Transform:PointToLocal(before)
  else
    self.attachment:RemoveMount()
  end
  self.figure:GetComponent(Engine.Animator):SetBool("mount", isWanted)
  self.deer:GetComponent(ActorRender):PlayFadeEffect(isWanted, seconds, function() self.deer.GameObject:SetActive(self.isWanted) end)
  self.deer.GameObject:SetActive(true)
end

function Mount:hop(seconds)
  self.Progress = Maths.MoveTowards(self.Progress, self.isWanted and 1 or 0, seconds > 0 and Time.DeltaTime / seconds or 1)
  if self.Progress == 1 then
    self.attachment:AddMount(self.deer.GameObject, false, "Seat")
  else
    local seat, arc = self.mover.Transform:PointToLocal(self.seat.Position), HopHeight * math.sin(math.pi * self.Progress)
    self.figure.LocalPosition = Vector3.Lerp(self.start, seat, self.Progress) + Vector3.New(0, arc, 0)
  end
end

-- How far below the probe the ground is at the front legs, or behind at the hind ones.
function Mount:drop(ahead)
  local transform = self.mover.Transform
  return Engine.Physics.FreeDistance(transform.Position + transform.Forward * ahead - Down * Probe, Down, 2 * Probe, Grounds)
end

-- Call it in each frame, with the time that getting on and off takes.
function Mount:Update(isWanted, seconds)
  if isWanted ~= self.isWanted then
    self:change(isWanted, seconds)
  end
  if self.Progress ~= (isWanted and 1 or 0) then
    self:hop(seconds)
  end
  if self.Progress > 0 then
    local slope = math.deg(math.atan2(self:drop(Legs) - self:drop(-Legs), 2 * Legs))
    self.lean = slope + (self.lean - slope) * math.exp(-LeanRate * Time.UnscaledDeltaTime)
    self.deer.LocalEulerAngles = Vector3.New(self.lean, 0, 0)
  end
end

return Mount
