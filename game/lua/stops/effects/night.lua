-- Turns a fresh court into the stop's night.

local Assets = require("lib.assets")
local Quality = require("lib.quality")
local Find, Shadows = Engine.GameObject.Find, Engine.LightShadows

local DefaultAndReflection = 3 -- rendering layers
local CastShadow = 23          -- layer

-- The pond's rim would hide them.
local TooLowToMirror = { ["fallen-leaves"] = true, ["moss-bed"] = true, rock = true }

local Night = {}

local function renderersOf(object)
  return iter(object:GetComponentsInChildren(Engine.Renderer))
end

-- Returns the transform of the stop's prefab.
function Night.Fall(visit)
  -- Loaded first, so that no frame is without a camera.
  local prefab = Assets.Load("stops/effects", "effects.prefab", Engine.GameObject)
  local hills = Assets.Load("stops/effects", "night-hills.mat", Engine.Material)
  local dayCamera = Engine.Camera.Main
  local cullingMask = dayCamera.CullingMask
  dayCamera.GameObject:SetActive(false)
  Find("Sun"):SetActive(false)
  Find("Hills"):GetComponent(Engine.Renderer).SharedMaterial = hills
  -- Between the stones one window of the gate would show, which isn't worth drawing all of it again.
  for _, name in ipairs({ "Walls", "Garden", "Lanterns" }) do
    for _, renderer in renderersOf(Find(name)) do
      if not TooLowToMirror[renderer.Name] then
        renderer.RenderingLayerMask = DefaultAndReflection
      end
    end
  end

  local root = prefab:Instantiate().Transform
  Engine.Camera.Main.CullingMask = cullingMask
  for _, renderer in renderersOf(root:Find("Deer")) do
    renderer.GameObject.Layer, renderer.ShadowCasting = CastShadow, Engine.Rendering.ShadowCasting.Off
  end

  -- A shadow map takes a quarter of the frame without a GPU, and the lanterns outshine what it shows.
  local moon = root:Find("Moon"):GetComponent(Engine.Light)
  visit:FollowQuality(function() moon.Shadows = Quality.AtLeast(Quality.High) and Shadows.Soft or Shadows.None end)
  return root
end

return Night
