-- One stay at a stop. Whatever the stop starts or creates through it ends when the tour moves on or the game stops.

local Panel = require("tour.panel")
local Quality = require("lib.quality")

local Visit = {}
Visit.__index = Visit

function Visit.New(name, stop)
  local visit = setmetatable({ Name = name, Stop = stop, cleanups = {} }, Visit)
  visit.Panel = Panel.New(visit)
  return visit
end

-- Runs a function when the stop is left, the last one first. The stop's UI can still be clicked in the frame in which it is left;
-- what such a click starts is ended at once.
function Visit:OnLeave(f)
  if self.HasLeft then
    return f()
  end
  self.cleanups[#self.cleanups + 1] = f
end

-- Destroys an engine object when the stop is left, and returns it. Objects in the scene go with the scene anyway.
function Visit:Own(object)
  self:OnLeave(function()
    if not is_null(object) then
      Engine.EngineObject.Destroy(object)
    end
  end)
  return object
end

-- Changes a field or property of something that outlives the scene, and restores it when the stop is left.
function Visit:Set(target, key, value)
  local before = target[key]
  self:OnLeave(function() target[key] = before end)
  target[key] = value
end

-- Calls a function in each frame; the beat is UpdateBeat unless another one is given.
function Visit:EachFrame(f, beat)
  beat = beat or UpdateBeat
  beat:Add(f)
  self:OnLeave(function() beat:Remove(f) end)
end

-- Calls a function with the quality level, now and whenever it changes during the visit.
function Visit:FollowQuality(f)
  self:OnLeave(Quality.Follow(f))
end

-- Starts a coroutine and returns it, unless the stop has been left.
function Visit:Run(f, ...)
  if self.HasLeft then
    return nil
  end
  local routine = Wait.Run(f, ...)
  if coroutine.status(routine) ~= "dead" then
    self:OnLeave(function() Wait.Stop(routine) end)
  end
  return routine
end

function Visit:Leave()
  while #self.cleanups > 0 do
    local succeeded, message = xpcall(table.remove(self.cleanups), debug.traceback)
    if not succeeded then
      print_error(message)
    end
  end
  self.HasLeft = true
end

return Visit
