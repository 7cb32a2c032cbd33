-- What the environment variable TOUR asks for, such as "play court". It is how ./play, ./bench and tools/tour drive the game.

local Endurance = require("tour.endurance")
local Hitches = require("tour.hitches")
local Hud = require("screens.hud")
local Tour = require("tour")

-- Frames after the arrival in which fades end, shaders compile and caches fill.
local SettlingFrames = 20

local MeasuredFrames = 40

-- The least wall-clock time before a measurement. At first, other threads still decode sounds, compile shaders and optimise code.
local WarmUpSeconds = 2

-- The same where the shader variants of the quality levels that aren't in use matter, which are compiled after all others.
local AllVariantsSeconds = 15

-- Frames in which pools reach their size, and the runtime compiles anew what runs often, which allocates a little.
local WarmUpFrames = 4500

-- Enough frames for what happens only now and then to be counted.
local SteadyFrames = 900

local function waitFrames(count)
  for _ = 1, count do
    Wait.Frame()
  end
end

-- The game's own clock is no help here: offscreen it advances by a fixed step.
local function warmUp(seconds)
  local start = os.time()
  waitFrames(SettlingFrames)
  while os.time() - start <= (seconds or WarmUpSeconds) or Engine.Shader.IsCompiling do
    Wait.Frame()
  end
end

-- Visits a stop, runs a function there and ends the program.
local function visitOnce(name, f)
  Tour.Visit(name, function(succeeded)
    if succeeded then
      f(Tour.Current())
    end
    Engine.Application.Quit()
  end)
end

local commands = { visit = Tour.Visit, rounds = Endurance.Rounds, laps = Endurance.Laps, interrupt = Endurance.Interrupt }

function commands.play(name)
  Tour.Play(name, function() Engine.Application.Quit() end)
end

-- Ends with the first frame that shows the stop; "first" is the one that the game opens with.
function commands.open(name)
  visitOnce(name == "first" and Tour.Names[1] or name, function() end)
end

function commands.screenshot(name)
  visitOnce(name, function(visit)
    if visit.Stop.Pose then
      visit.Stop.Pose(visit)
    end
    waitFrames(SettlingFrames)
  end)
end

function commands.measure(name)
  visitOnce(name, function()
    warmUp()
    print_log("Measuring " .. MeasuredFrames .. " frames")
    waitFrames(MeasuredFrames)
    print_log("Measured " .. name)
  end)
end

-- Logs the longest frames of a stop, entered from another one.
function commands.hitches(name)
  local home = Tour.Names[name == Tour.Names[1] and 2 or 1]
  visitOnce(home, function()
    warmUp(name == "town" and AllVariantsSeconds or nil)
    Hitches.Record(name, home)
  end)
end

-- Logs how much managed memory the whole program allocates in a steady frame.
function commands.allocations(name)
  visitOnce(name, function()
    Hud.AreCountersPaused = true
    warmUp(AllVariantsSeconds)
    waitFrames(WarmUpFrames)
    local before = Engine.Profiling.MemoryCounters.TotalAllocated
    waitFrames(SteadyFrames)
    print_log("Bytes a frame: " .. (Engine.Profiling.MemoryCounters.TotalAllocated - before) / SteadyFrames)
  end)
end

local Commands = {}

function Commands.Run()
  local line = os.getenv("TOUR")
  if not line then
    return
  end
  local command, name = line:match("^(%S+) (%S+)$")
  if commands[command] then
    commands[command](name)
  else
    print_error(("TOUR is %q; write it like \"play court\""):format(line))
  end
end

return Commands
