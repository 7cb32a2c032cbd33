-- The longest frames of a stop while it is entered, played and left.

local ffi = require("ffi")
local Tour = require("tour")

-- Frames in which a stop that was left gives back what it held.
local SettlingFrames = 60

local LoggedFrames = 8

local MonotonicClock = 1
ffi.cdef("typedef struct { long seconds, nanoseconds; } ClockTime; int clock_gettime(int clock, ClockTime *time);")
local time = ffi.new("ClockTime")

-- The wall-clock time in milliseconds, less what this thread has waited for a free core: other programs don't lengthen it.
local function now()
  local file = assert(io.open("/proc/thread-self/schedstat"))
  local _, queued = file:read("*n", "*n")
  file:close()
  ffi.C.clock_gettime(MonotonicClock, time)
  return tonumber(time.seconds) * 1e3 + tonumber(time.nanoseconds) / 1e6 - queued / 1e6
end

local Hitches = {}

-- Plays a stop, returns to another one, and logs the longest frames with what the tour's script did in them.
function Hitches.Record(name, home)
  local frames, before, hasReturned = {}, now(), false
  local function record()
    local after = now()
    frames[#frames + 1] = { length = after - before, step = Tour.Step(), time = tonumber(time.seconds) + tonumber(time.nanoseconds) / 1e9 }
    before = after
  end
  UpdateBeat:Add(record)
  Tour.Play(name)
  Tour.Visit(home, function() hasReturned = true end)
  while not hasReturned do
    Wait.Frame()
  end
  for _ = 1, SettlingFrames do
    Wait.Frame()
  end
  UpdateBeat:Remove(record)
  table.sort(frames, function(a, b) return a.length > b.length end)
  for i = 1, LoggedFrames do
    print_log(("Long frame: %.1f ms until %.3f s, %s"):format(frames[i].length, frames[i].time, frames[i].step))
  end
end

return Hitches
