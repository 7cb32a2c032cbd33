-- A day in two minutes over the court, with sun, rain and storm, and every kind of sky and cloud.

local Assets = require("lib.assets")
local Hud = require("screens.hud")
local Walker = require("tour.walker")
local AirAndWater = require("stops.weather.air_and_water")
local Day = require("stops.weather.day")
local Skies = require("stops.weather.skies")

local Stop = { Title = "Weather" }

local Clouds = { { "Dome", "Cloud dome" }, { "Marched", "Marched clouds" }, { "Volume", "Volume clouds" }, { "Cartoon", "Cartoon clouds" } }
local Dawn, Midnight = 6.9, 0
local MoveSpeed = 12       -- hours a second
local MidnightPause = 0.7  -- seconds

local function addDayPage(panel, day, chooseWeather)
  local clock = day.Clock
  panel:Page("Day")
  local running = panel:Switch("Time runs", true, function(on) (on and clock.Steam or clock.Stop)(clock) end)
  local isFollowing = false
  local slider = panel:Slider("Hour", 0, 24, clock.dayNightTime, function(hour)
    if not isFollowing then
      running.IsOn = false
      day:SetHour(hour)
    end
  end)
  local showWeather = panel:Choice(nil, { "Sunny", "Rain", "Storm" }, 1, chooseWeather)
  panel:Button("To midnight and back", function()
    local seconds = (24 - clock.dayNightTime) / MoveSpeed
    clock:MoveToTime(Midnight, MoveSpeed)
    Wait.Seconds(seconds + MidnightPause)
    clock:MoveBack()
    Wait.Seconds(seconds)
  end)

  -- In steps of a quarter of an hour, so that the panel isn't rebuilt in each frame.
  local function follow()
    local hour = clock.dayNightTime % 24
    running.IsOn = clock.isUpdate
    if math.abs(hour - slider.Value) > 0.25 and not Hud.AreCountersPaused then
      isFollowing = true
      slider.Value = hour
      isFollowing = false
    end
  end
  return follow, showWeather, slider
end

function Stop.Enter(visit)
  local prefab = Assets.Load("stops/weather", "weather.prefab", Engine.GameObject)
  for _, name in ipairs({ "Sun", "Ground", "Hills" }) do
    Engine.GameObject.Find(name):SetActive(false)
  end
  local root = prefab:Instantiate().Transform
  local skies = Skies.New(root)
  local day = Day.New(visit, root, skies)
  local showSky, showWeather, follow

  local function switch(path, on)
    skies:Switch(path, on)
  end

  -- Only the weather's own sky can rain.
  local function chooseSky(number)
    if number ~= skies.Number then
      day:ClearUp()
      skies:Choose(number)
      showSky(number)
      showWeather(1)
    end
  end

  local function chooseWeather(number)
    chooseSky(1)
    day:SetWeather(number)
    showWeather(number)
  end

  local panel = visit.Panel
  follow, showWeather, Stop.HourSlider = addDayPage(panel, day, chooseWeather)
  panel:Page("Sky")
  showSky = panel:Choice(nil, { "Weather", "Physical", "Gradient", "Painted", "Fading" }, 1, chooseSky)
  for _, cloud in ipairs(Clouds) do
    panel:Switch(cloud[2], false, function(on) switch("Clouds/" .. cloud[1], on) end)
  end
  Stop.ShaftSwitch = panel:Switch("Sun shafts", false, function(on) switch("Shafts", on) end)
  visit:EachFrame(follow)

  local setView = Walker.Start(visit)
  setView(Vector3.New(2.6, 1.75, -9.6), -7, -10)
  AirAndWater.AddPage(visit, root, setView)
  -- For further pages of the panel, and for the benchmarks, which price each switch.
  Stop.Day, Stop.ChooseSky, Stop.ChooseWeather, Stop.Switch = day, chooseSky, chooseWeather, switch
  visit:OnLeave(function() Stop.Day, Stop.ChooseSky, Stop.ChooseWeather, Stop.Switch, Stop.ShaftSwitch, Stop.HourSlider = nil end)
  -- The clock's light is there from the second frame on.
  Wait.Frame()
end

function Stop.Play()
  -- The clock may still be on its way back from midnight, and runs after that.
  while not Stop.Day.Clock.isUpdate do
    Wait.Frame()
  end
  Stop.HourSlider.Value = 24
  Wait.Seconds(0.2)
  assert(Stop.HourSlider.Value > 23, "The last hour has become the first.")
end

function Stop.Pose()
  Stop.Day:SetHour(Dawn)
  Stop.ShaftSwitch.IsOn = true
end

return Stop
