-- A lightmapped yard that cross-fades from day to night, and the effects that every surface shader shares.

local Walker = require("tour.walker")
local Shader = Engine.Shader

local Stop = { Title = "Baked light", Scene = { "stops/lighting", "yard" } }

local LanternIntensity = 5
local RingSpeed, RingRadius = 12, 24 -- metres a second, metres

local Day = {
  sun = Color.New(1, 0.93, 0.8), sunIntensity = 2.2, ambient = 1, tint = Color.New(1, 1, 1),
  top = Color.New(0.25, 0.47, 0.82), horizon = Color.New(0.78, 0.86, 0.93),
}
local Night = {
  sun = Color.New(0.6, 0.72, 1), sunIntensity = 0.25, ambient = 0.2, tint = Color.New(0.28, 0.32, 0.45),
  top = Color.New(0.03, 0.05, 0.14), horizon = Color.New(0.14, 0.17, 0.3),
}

local slider

local function light(name)
  return Engine.GameObject.Find(name):GetComponent(Engine.Light)
end

-- Returns a function that switches a global keyword, which is switched off again when the stop is left.
local function keywordSwitch(visit, keyword)
  visit:OnLeave(function() Shader.DisableKeyword(keyword) end)
  return function(on) (on and Shader.EnableKeyword or Shader.DisableKeyword)(keyword) end
end

local function setEffectValues()
  local heightFog = { Density = 0.85, Rate = 0.9, HightStart = 0, HightEnd = 14, HightRate = 1.5, DepthStart = 4, DepthEnd = 40, DepthRate = 0.7 }
  for name, value in pairs(heightFog) do
    Shader.SetGlobalFloat("_Fog" .. name, value)
  end
  Shader.SetGlobalVector("_VerticalFogParam", Vector4.New(0.35, 0.9, 0, 0))
  Shader.SetGlobalVector("_SceneGradCenter", Vector4.New(0, 0, 0, 0))
  Shader.SetGlobalColor("_SceneGradColor", Color.New(0.9, 0.95, 1))
  Shader.SetGlobalColor("_SceneGradEdgeColor", Color.New(0.4, 0.8, 1))
end

function Stop.Enter(visit)
  local sun, lanterns = light("Sun"), { light("Left lantern"), light("Right lantern") }
  local environment = reflect("Engine.SceneEnvironment")
  local sky = environment.Sky
  local emblem = Engine.GameObject.Find("Emblem"):GetComponent(Engine.Projector)

  local function setNight(night)
    local function blend(name) return Color.Lerp(Day[name], Night[name], night) end
    local function mix(name) return Day[name] + (Night[name] - Day[name]) * night end
    sun.Color = blend("sun")
    sun.Intensity = mix("sunIntensity")
    -- The yard's sky light is baked; this is that of the land and the trees.
    environment.AmbientIntensity = mix("ambient")
    for _, lantern in ipairs(lanterns) do
      lantern.Intensity = LanternIntensity * night
    end
    sky:SetColor("_TopColor", blend("top"))
    sky:SetColor("_HorizonColor", blend("horizon"))
    Shader.SetGlobalFloat("_DayNightTime", night)
    Shader.SetGlobalColor("_DayNightColor", blend("tint"))
    Shader.SetGlobalColor("_FogHightColor", blend("horizon"))
    Shader.SetGlobalColor("_VerticalFogColor", blend("horizon"))
  end

  Shader.SetGlobalVector("_DayNightLightmapUVs", Vector4.New(0, 0, 0.5, 0))
  keywordSwitch(visit, "DAYNIGHT_ON")(true)
  setEffectValues()
  setNight(0)
  Walker.Start(visit)

  local panel, showRing = visit.Panel, keywordSwitch(visit, "ENABLE_SCENE_GRADIENT")
  slider = panel:Slider("Day to night", 0, 1, 0, setNight)
  panel:Switch("Height fog", false, keywordSwitch(visit, "ENABLE_HEIGHT_FOG"))
  panel:Switch("Ground mist", false, keywordSwitch(visit, "ENABLE_VERTICAL_FOG"))
  panel:Switch("Projector", false, function(on) emblem.Enabled = on end)
  panel:Button("Grey ring", function()
    showRing(true)
    local radius = 0
    while radius < RingRadius do
      Shader.SetGlobalVector("_SceneGradRangeData", Vector4.New(radius, 1.5, 2, 1))
      Wait.Frame()
      radius = radius + RingSpeed * Time.DeltaTime
    end
    showRing(false)
  end)
end

function Stop.Pose()
  slider.Value = 0.95
end

return Stop
