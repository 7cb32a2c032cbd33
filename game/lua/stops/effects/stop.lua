-- The court at nightfall, with a switch for each post effect and render feature of the pipeline, and some of the built-in camera path.

local Assets = require("lib.assets")
local Walker = require("tour.walker")

local Stop = { Title = "Effects" }

local DefaultAndReflection = 3 -- rendering layers

-- A switch has the name of its object in the prefab, unless a second name follows.
local Pages = {
  { "Image", { { "Bloom", on = true }, { "Warm grading", on = true }, { "Depth of field" }, { "Ambient occlusion" }, { "Smooth edges", "TAA" } } },
  { "Lens", { { "Radial blur" }, { "Motion blur" }, { "Lens flare" }, { "Heat haze" } } },
  { "World", { { "Pond reflection", on = true }, { "Polished floor" }, { "Height fog" }, { "Ground mist" }, { "Gradient ring" } } },
}

local ImageEffects = { { "Bloom", "EnableBloom", on = true }, { "Vignette", "EnableVignette", on = true }, { "Motion blur", "EnableMotionBlur" } }

local function prepareCourt()
  local moon = Engine.GameObject.Find("Sun"):GetComponent(Engine.Light)
  moon.Color, moon.Intensity = Color.New(0.6, 0.7, 1), 0.7
  for _, name in ipairs({ "Gate", "Walls", "Garden", "Lanterns" }) do
    for _, renderer in iter(Engine.GameObject.Find(name):GetComponentsInChildren(Engine.Renderer)) do
      renderer.RenderingLayerMask = DefaultAndReflection
    end
  end
end

-- Components of the path that isn't in use do nothing, so the camera carries both sets.
local function addBuiltInPage(visit, camera, pipeline)
  local settings, effects = Engine.QualitySettings, camera:AddComponent(PostEffects)
  visit:OnLeave(function() settings.RenderPipeline = pipeline end)
  visit.Panel:Page("Built-in")
  visit.Panel:Switch("Built-in camera path", false, function(on) settings.RenderPipeline = not on and pipeline or nil end)
  for _, effect in ipairs(ImageEffects) do
    local isOn = effect.on == true
    effects[effect[2]] = isOn
    visit.Panel:Switch(effect[1], isOn, function(on) effects[effect[2]] = on end)
  end
end

function Stop.Enter(visit)
  local pipeline = require("lib.quality").Pipeline()
  visit:Set(pipeline.quality, "isHDR", true)
  prepareCourt()

  -- Other volumes count only while the camera has one of its own.
  local camera = Engine.GameObject.Find("Camera")
  camera:AddComponent(Engine.Volume)
  local root = Assets.Load("stops/effects", "effects.prefab", Engine.GameObject):Instantiate().Transform

  for _, page in ipairs(Pages) do
    visit.Panel:Page(page[1])
    for _, effect in ipairs(page[2]) do
      local object = root:Find(effect[2] or effect[1]).GameObject
      local isOn = effect.on == true
      object:SetActive(isOn)
      visit.Panel:Switch(effect[1], isOn, function(on) object:SetActive(on) end)
    end
  end
  addBuiltInPage(visit, camera, pipeline)
  Walker.Start(visit)(Vector3.New(7.6, 1.2, -0.4), 2, -27)

  -- For the benchmarks, which price each switch.
  Stop.Root = root
  visit:OnLeave(function() Stop.Root = nil end)
end

return Stop
