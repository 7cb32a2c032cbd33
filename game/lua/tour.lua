-- The tour: a stop for each group of features, to be visited by hand or played automatically. game/README.md says how to add one.

local Assets = require("lib.assets")
local Client = require("lib.client")
local Curtain = require("screens.curtain")
local Hud = require("screens.hud")
local Visit = require("tour.visit")

-- Every layer but that of the UI, which has a camera of its own.
local WorldLayers = 0xffffffdf

local Court = { "scenes/court", "court" }

local Tour = { Names = require("stops.list") }

local current        -- the running visit
local requests = {}  -- visits that were asked for and haven't begun
local isStarted, isTravelling = false, false
local traveller      -- the coroutine that carries them out
local arrivalListeners = {}

-- The definition of a stop.
function Tour.Stop(name)
  for _, known in ipairs(Tour.Names) do
    if known == name then
      return require("stops." .. name .. ".stop")
    end
  end
  error(("The tour has no stop %q; it has %s"):format(tostring(name), table.concat(Tour.Names, ", ")), 0)
end

-- The running visit, or nil between two stops.
function Tour.Current()
  return current
end

-- What the tour is doing, for those who measure it: the control that is being played, or the line that a script has come to.
function Tour.Step()
  local control = current and current.Panel.Played
  if control then
    return ("%s: %s"):format(current.Name, control)
  end
  local trace = traveller and debug.traceback(traveller, "", 0) or ""
  return trace:match("stops/[^%s]+:%d+") or trace:match("[%w/]+%.lua:%d+") or "idle"
end

-- Calls a function with the visit whenever a stop has been set up.
function Tour.OnArrival(f)
  arrivalListeners[#arrivalListeners + 1] = f
end

local function leave()
  local visit = current
  current = nil
  if visit then
    visit:Leave()
  end
end

-- Loads the stop's scene afresh, so that no stop sees what another one left in it.
local function arrive(name)
  local stop = Tour.Stop(name)
  Curtain.Close()
  leave()
  if not Assets.Scene(unpack(stop.Scene or Court)) then
    error("The scene of the stop " .. name .. " could not be loaded", 0)
  end
  local camera = Engine.Camera.Main
  if camera then
    camera.CullingMask = bit.band(camera.CullingMask, WorldLayers)
    Curtain.Blind(camera)
  end
  if not stop.Scene and not stop.ShowsTitle then
    Engine.GameObject.Find("Title"):SetActive(false)
  end
  current = Visit.New(name, stop)
  current:OnLeave(Hud.Hush)
  stop.Enter(current)
  for _, listener in ipairs(arrivalListeners) do
    listener(current)
  end
  print_log("Arrived at " .. name)
end

local function play(visit)
  visit.Panel:Play()
  if visit.Stop.Play then
    visit.Stop.Play(visit)
  end
  print_log("Played " .. visit.Name)
end

local function travel()
  isTravelling, traveller = true, coroutine.running()
  while #requests > 0 do
    local request = table.remove(requests, 1)
    local succeeded, message = xpcall(function()
      arrive(request.name)
      Curtain.Open()
      if request.plays then
        play(current)
      end
    end, debug.traceback)
    if not succeeded then
      print_error(message)
      Curtain.Open()
    end
    if request.done then
      Wait.Run(request.done, succeeded)
    end
  end
  isTravelling = false
end

local function request(name, plays, done)
  requests[#requests + 1] = { name = name, plays = plays, done = done }
  if isStarted and not isTravelling then
    Wait.Run(travel)
  end
end

-- Goes to a stop, after those that were asked for before. The optional function is told whether that succeeded.
function Tour.Visit(name, done)
  request(name, false, done)
end

-- Goes to a stop and works everything that it shows once.
function Tour.Play(name, done)
  request(name, true, done)
end

-- Opens the first stop, unless another one has been asked for already.
function Tour.Start()
  if #requests == 0 then
    Tour.Visit(Tour.Names[1])
  end
  isStarted = true
  Client.OnStop(leave)
  Wait.Run(travel)
end

return Tour
