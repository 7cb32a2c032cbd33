-- Keeps the weather and its sounds, the skies, the sun's heading, the lanterns and the gloom of rain in step with the day/night clock.

local Maths = require("lib.maths")
local Assets = require("lib.assets")
local Sounds = require("lib.sounds")
local AudioManager = reflect("Brennik.AudioManager")
local Environment = reflect("Engine.SceneEnvironment")
local Shader = Engine.Shader

local Gloom = { 0, 0.6, 1 }     -- of sun, rain and storm
local GloomSpeed = 1.25          -- a second
local ClearFogEnd, GloomFogEnd = 330, 190
local ShadowlessGloom = 0.55      -- shadows fade until the clouds are that thick, and none is drawn under thicker ones
local SunriseHeading, DegreesPerHour = 162, 15   -- the moon rises opposite the setting sun, and keeps that heading
local SecondsPerHour = 3600
local LastMoment = 0.9999        -- of a day; at 1 the clock would show the next one's first hour
local BlendedGradients = { "mainLightColor", "sunColor", "skyColor", "nfFog", "heightFogFar" }
local Storm, ThunderPause = 3, { 3, 12 }         -- its number, and the shortest and the longest pause in seconds

local Day = {}
Day.__index = Day

local function findLanterns()
  local lanterns = {}
  for _, light in iter(Engine.GameObject.Find("Lanterns"):GetComponentsInChildren(Engine.Light)) do
    local halo = light.Transform.Parent:Find("Halo")
    lanterns[#lanterns + 1] = { light = light, intensity = light.Intensity, halo = halo, haloSize = halo and halo.LocalScale }
  end
  return lanterns
end

function Day.New(visit, root, skies)
  local Clock = SrpEngine.Lightmap.DayNightStartup
  local day = setmetatable({
    Clock = root:Find("Clock"):GetComponent(Clock),
    overcast = root:Find("Overcast"):GetComponent(Clock),
    weather = root:Find("Skies/Weather"):GetComponent(reflect("SRPWeatherSystem.WeatherSetting")),
    skies = skies,
    paper = Assets.Load("materials", "materials/lantern-glow.mat", Engine.Material),
    mirroredSky = Assets.Load("stops/weather", "pond/mirrored-sky.mat", Engine.Material),
    rainSound = Assets.Load("sounds", "rain.asset", AudioItem),
    lanterns = findLanterns(),
    fair = {},
    gloom = 0,
    targetGloom = 0,
  }, Day)
  for _, name in ipairs(BlendedGradients) do
    day.fair[name] = day.Clock[name]
  end
  day.shadows = day.Clock.sunLight.Shadows
  day.paperColor = day.paper:GetColor("_MainColor")

  Shader.EnableKeyword("DAYNIGHT_ON")
  visit:OnLeave(function()
    Shader.DisableKeyword("DAYNIGHT_ON")
    Shader.SetGlobalFloat("_LightMapIntensity", 1)
    day.paper:SetColor("_MainColor", day.paperColor)
    day:LetRain(false)
  end)
  visit:Run(function()
    while true do
      Wait.Seconds(math.random(unpack(ThunderPause)))
      if day.targetGloom == Gloom[Storm] then
        Sounds.Play("thunder")
      end
    end
  end)
  visit:EachFrame(function() day:Update() end, LateUpdateBeat)
  return day
end

function Day:SetHour(hour)
  self.Clock:Stop()
  self.Clock.dayNightProg = math.min(hour / 24, LastMoment)
end

-- 1 is sunny, 2 rain, 3 a storm.
function Day:SetWeather(number)
  self.weather:ChangeWeather(number)
  self.targetGloom = Gloom[number]
  self:LetRain(number > 1)
end

-- Begins or ends the sound of rain.
function Day:LetRain(isRaining)
  if isRaining and not self.rain then
    self.rain = AudioManager.Play(self.rainSound)
  elseif self.rain and not isRaining then
    self.rain:Stop()
    self.rain = nil
  end
end

-- Sunshine without a fade.
function Day:ClearUp()
  self:SetWeather(1)
  self:SetGloom(0)
end

function Day:Update()
  local hour = self.Clock.dayNightTime % 24
  self.weather:SetTime(hour * SecondsPerHour)
  self.skies:SetHour(hour)
  self.Clock.mainLightAngleY = hour >= 6 and hour < 18 and SunriseHeading - (hour - 6) * DegreesPerHour or SunriseHeading
  if self.gloom ~= self.targetGloom then
    local step = GloomSpeed * Time.DeltaTime
    self:SetGloom(Maths.MoveTowards(self.gloom, self.targetGloom, step))
  end
  self:LightLanterns(math.max(Maths.Clamp((math.abs(hour - 12) - 4.2) / 1.2, 0, 1), self.gloom))
end

function Day:SetGloom(gloom)
  self.gloom = gloom
  local shadow = math.max(1 - gloom / ShadowlessGloom, 0)
  self.Clock.mainLightStrength = Engine.AnimationCurve.Linear(0, shadow, 1, shadow)
  self.Clock.sunLight.Shadows = shadow > 0 and self.shadows or Engine.LightShadows.None
  for _, name in ipairs(BlendedGradients) do
    self.Clock[name] = Engine.Gradient.Lerp(self.fair[name], self.overcast[name], self.gloom)
  end
  self.mirroredSky:SetFloat("_Overcast", gloom)
  Environment.FogEnd = ClearFogEnd + (GloomFogEnd - ClearFogEnd) * self.gloom
  Shader.SetGlobalFloat("_LightMapIntensity", 1 - 0.65 * self.gloom)
end

function Day:LightLanterns(strength)
  if strength == self.lanternStrength then
    return
  end
  self.lanternStrength = strength
  self.paper:SetColor("_MainColor", Color.Lerp(Color.New(0.62, 0.52, 0.4), self.paperColor, strength))
  for _, lantern in ipairs(self.lanterns) do
    lantern.light.Intensity = lantern.intensity * strength
    lantern.light.Enabled = strength > 0
    if lantern.halo then
      lantern.halo.GameObject:SetActive(strength > 0)
      lantern.halo.LocalScale = lantern.haloSize * strength
    end
  end
end

return Day
