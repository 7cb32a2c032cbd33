-- Plants and pillars thin out where they stand between the camera and the player's figure.

local Assets = require("lib.assets")
local Maths = require("lib.maths")

-- Objects by name. A plant that stands between camera and figure fades as a whole, a gate gives way with a pillar.
local Whole, Pillar = "whole", "pillar"
local Shapes = {
  bamboo = Whole, fir = Whole, maple = Whole, pine = Whole, gate = Pillar, ["stone-lantern"] = Pillar, ["lantern-post"] = Pillar,
  rock = Pillar, ["tall-rock"] = Pillar,
  body = Pillar, -- the training post
}

-- What the see-through material has to know of the shaders that it stands in for.
local Kinds = {
  ["Court/Foliage"] = function(material) material:SetFloat("_Sway", 0.035) end,
  ["Court/Glow"] = function(material) material:SetColor("_Glow", material:GetColor("_MainColor")) end,
  ["Brennik/Lit"] = function() end,
  ["QZSRP/Standard/QZRole_Phong"] = function() end,
}

local FadeRate = 5   -- per second
local Radius = 1.1   -- metres around the line of sight that are free of leaves and pillars
local Margin = 0.4   -- metres that the camera keeps from a leaf

local SeeThrough = {}

-- A plant fills about the ellipsoid in its box, but a gate has pillars at the corners.
local function describe(renderer, shape)
  local bounds = renderer.Bounds
  local center, extents = bounds.Center, bounds.Size * (shape == Pillar and 0.7 or 0.5)
  local halo = renderer.Transform:Find("Halo")
  return {
    renderer = renderer, shape = shape, clearness = 0, fade = 0, halo = halo, haloSize = halo and halo.LocalScale, x = center.x, y = center.y, z = center.z,
    width = extents.x + Margin, height = extents.y + Margin, depth = extents.z + Margin,
  }
end

-- Whether the line from one point to another passes through the ellipsoid, and whether the middle of that comes before the second point.
-- In units of its size, the ellipsoid is a sphere.
local function hides(thing, from, to)
  local x, y, z = (from.x - thing.x) / thing.width, (from.y - thing.y) / thing.height, (from.z - thing.z) / thing.depth
  local dx, dy, dz = (to.x - from.x) / thing.width, (to.y - from.y) / thing.height, (to.z - from.z) / thing.depth
  local along = -(x * dx + y * dy + z * dz) / math.max(dx * dx + dy * dy + dz * dz, 1e-6)
  local nearest = Maths.Clamp(along, 0, 1)
  x, y, z = x + dx * nearest, y + dy * nearest, z + dz * nearest
  return x * x + y * y + z * z < 1, along < 1
end

local function makeClear(thing, shader)
  thing.solid, thing.clear, thing.changing = thing.renderer.SharedMaterials, {}, {}
  for i, material in iter(thing.solid) do
    local adapt = Kinds[material.Shader.Name]
    if adapt then
      material = Engine.Material.New(material)
      adapt(material)
      material.Shader = shader
      thing.changing[#thing.changing + 1] = material
    end
    thing.clear[i + 1] = material
  end
end

local function update(thing, eye, target, step, shader)
  local isHiding, isBetween = hides(thing, eye, target)
  if thing.clearness == 0 and not isHiding then
    return
  end
  if not thing.clear then
    makeClear(thing, shader)
  end
  if thing.clearness == 0 then
    thing.renderer.SharedMaterials = thing.clear
  end
  thing.clearness = Maths.MoveTowards(thing.clearness, isHiding and 1 or 0, step)
  thing.fade = Maths.MoveTowards(thing.fade, isHiding and isBetween and thing.shape == Whole and 1 or 0, step)
  if thing.halo then
    thing.halo.LocalScale = thing.haloSize * (1 - thing.clearness)
  end
  for _, material in ipairs(thing.changing) do
    material:SetFloat("_Clearness", thing.clearness)
    material:SetFloat("_Fade", thing.fade)
    material:SetVector("_Target", Vector4.New(target.x, target.y, target.z, Radius))
  end
  if thing.clearness == 0 then
    thing.renderer.SharedMaterials = thing.solid
  end
end

-- Watches what stands below some objects of the scene. The function returns the point that has to be seen.
function SeeThrough.Start(visit, roots, target)
  local shader = Assets.Load("materials", "materials/see-through.mat", Engine.Material).Shader
  local things = {}
  for _, root in ipairs(roots) do
    local before = #things
    for _, renderer in iter(Engine.GameObject.Find(root):GetComponentsInChildren(Engine.Renderer)) do
      local shape = Shapes[renderer.Name:lower()]
      if shape then
        things[#things + 1] = describe(renderer, shape)
      end
    end
    assert(#things > before, "Nothing below this object thins out: " .. root)
  end
  visit:EachFrame(function()
    local eye, point, step = Engine.Camera.Main.Transform.Position, target(), FadeRate * Time.UnscaledDeltaTime
    for _, thing in ipairs(things) do
      update(thing, eye, point, step, shader)
    end
  end, LateUpdateBeat)
end

return SeeThrough
