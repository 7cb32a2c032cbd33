-- Switches between the kinds of sky and cloud, and hands the hour to those that don't follow the clock by themselves.

local Maths = require("lib.maths")

local DegreesPerHour = 15
local NightBackground = Color.New(0.03, 0.05, 0.13)

local Skies = { Names = { "Weather", "Scattering", "Gradient", "Painted", "Fading" } }
Skies.__index = Skies

function Skies.New(root)
  local gradient = root:Find("Skies/Gradient"):GetComponent(reflect("Sky"))
  Engine.Camera.Main.BackgroundColor = NightBackground
  return setmetatable({
    Number = 1,
    root = root,
    profile = root:Find("Hours"):GetComponent(reflect("QZDayAndNightTimeEx")).qZDayNightTimeExProfile,
    fading = root:Find("Skies/Fading"):GetComponent(reflect("QZDayAndNight")),
    gradient = gradient,
    sunGlow = gradient.SunColor,
  }, Skies)
end

-- Shows or hides an object below the root.
function Skies:Switch(path, on)
  local root, name = self.root, Skies.Names[self.Number]
  root:Find(path).GameObject:SetActive(on)
  root:Find("Hours").GameObject:SetActive(name == "Scattering" or name == "Fading" or root:Find("Clouds/Marched").GameObject.ActiveSelf)
end

function Skies:Choose(number)
  self:Switch("Skies/" .. Skies.Names[self.Number], false)
  self.Number = number
  self:Switch("Skies/" .. Skies.Names[number], true)
end

function Skies:SetHour(hour)
  self.profile.hours, self.profile.m_TimeFloat = hour, hour / 24
  self.fading.hours = hour
  if not self.fading.GameObject.ActiveSelf then
    -- It starts from this hour when it is first shown.
    self.fading.initialHour = hour
  end
  if Skies.Names[self.Number] == "Gradient" then
    self:SetGradientLayers(hour)
  end
end

-- From 18 to 6 the light is the moon, so its glow gives way to the moon's disc and the Milky Way.
function Skies:SetGradientLayers(hour)
  local sky, sinceDusk = self.gradient, math.abs(hour - 12) - 6
  local day, night = Maths.Clamp(-sinceDusk, 0, 1), Maths.Clamp(sinceDusk, 0, 1)
  sky.SunColor = sinceDusk < 0 and Color.Lerp(Color.New(0, 0, 0), self.sunGlow, day) or Color.New(0.12 * night, 0.15 * night, 0.22 * night)
  sky.MoonAlpha, sky.SpaceAlpha, sky.Exposure = night, night, 1 - 0.6 * night
  sky.MoonRotX = (hour + 6) % 24 * DegreesPerHour
  sky.SpaceRotX = sky.MoonRotX / 4
end

return Skies
