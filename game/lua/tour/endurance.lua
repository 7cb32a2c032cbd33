-- Long runs of the whole tour in one process, which show what a stop or a restart leaves behind.

local ffi = require("ffi")
local Tour = require("tour")

ffi.cdef("int setenv(const char *name, const char *value, int overwrite);")

-- How many frames after its arrival a stop is interrupted.
local InterruptFrames = { 2, 40, 200 }

local Endurance = {}

local function finish()
  print_log("Finished the tour")
  Engine.Application.Quit()
end

-- No Lua value outlives a restart, so the new scripts find their command in the environment, as the first ones did.
local function restartWith(command, number)
  ffi.C.setenv("TOUR", command .. " " .. number, 1)
  GameRoot.Instance:Restart()
end

-- The Lua values that the client holds.
local function countReferences()
  local count = 0
  for key, value in pairs(debug.getregistry()) do
    if type(key) == "number" and type(value) ~= "number" then
      count = count + 1
    end
  end
  return count
end

local function reportUse()
  -- Each collector frees what the other one has let go of in the frame before.
  for _ = 1, 4 do
    collectgarbage()
    Std.GC.Collect()
    Wait.Frame()
  end
  local counters = Engine.Profiling.MemoryCounters
  print_log(("In use: %.1f MB of managed heap, %.1f MB of Lua heap, %d textures, %d script references"):format(
    tonumber(counters.Read().HeapUsed) / 2 ^ 20, collectgarbage("count") / 1024, counters.TextureCount, countReferences()))
end

-- Plays every stop, returns to the first one and calls a function.
local function playAll(done)
  for _, name in ipairs(Tour.Names) do
    Tour.Play(name)
  end
  Tour.Visit(Tour.Names[1], function()
    reportUse()
    done()
  end)
end

function Endurance.Rounds(count)
  playAll(function()
    if tonumber(count) > 1 then
      restartWith("rounds", count - 1)
    else
      finish()
    end
  end)
end

function Endurance.Laps(count)
  playAll(function()
    if tonumber(count) > 1 then
      Endurance.Laps(count - 1)
    else
      finish()
    end
  end)
end

-- Each step, counted from 1, is one moment in one stop.
function Endurance.Interrupt(step)
  local name = Tour.Names[math.floor((step - 1) / #InterruptFrames) + 1]
  if not name then
    Tour.Play(Tour.Names[1], finish)
    return
  end
  Tour.Play(name)
  Tour.OnArrival(function()
    Wait.Run(function()
      for _ = 1, InterruptFrames[(step - 1) % #InterruptFrames + 1] do
        Wait.Frame()
      end
      print_log("Interrupting " .. name)
      restartWith("interrupt", step + 1)
    end)
  end)
end

return Endurance
