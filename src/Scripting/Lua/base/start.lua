-- The first script of every game: what all others can count on. It returns the functions that the program calls.

local host = require("scripting.host")

require("base.vectors")
require("base.quaternion")
require("base.color")
local Beat = require("base.beat")
local resume = require("base.wait")
local storage = require("base.storage")

-- True for nil and for engine objects that were destroyed.
function is_null(value)
  return value == nil or host.isNull(value)
end

-- The class of an object; a class is its own. Functions that ask for a type take it.
function typeof(value)
  return type(value) == "table" and value or host.class(value)
end

-- The class of a C# type that has no global name, by the type's full name.
reflect = host.class

-- Iterates over a table, or over a C# array, list or dictionary, by key and value.
function iter(collection)
  if type(collection) == "table" then
    return pairs(collection)
  elseif type(collection) ~= "userdata" or is_null(collection) or not collection.iter then
    error("bad argument #1 to 'iter' (collection expected, got " .. tostring(collection) .. ")", 2)
  end
  return collection:iter()
end

-- Scripts may lose these globals to a forgotten "local", but not their frames.
local update, lateUpdate, fixedUpdate = Beat.New(), Beat.New(), Beat.New()
UpdateBeat, LateUpdateBeat, FixedUpdateBeat = update, lateUpdate, fixedUpdate

-- The engine's clocks. Beats read the length of their frame or step without a call into C#.
local frame = setmetatable({}, { __index = Engine.Time })
Time = setmetatable({}, {
  __index = frame,
  -- Games keep clocks of their own here too, such as the server's.
  __newindex = function(time, name, value)
    if Engine.Time[name] == nil then
      rawset(time, name, value)
    else
      return getmetatable(Engine.Time).__newindex(Engine.Time, name, value)
    end
  end,
})

-- A game may have put a beat of its own in the place of one of these.
local function run(current, own)
  local beat = type(current) == "table" and current.Run and current or own
  return beat:Run()
end

-- Else each start of the game would have the same numbers. With a seed for the program's own ones these are the same in each run, too.
math.randomseed(Engine.RandomNumbers.Value * 2 ^ 31)

return {
  update = function(delta, unscaled)
    frame.DeltaTime, frame.UnscaledDeltaTime = delta, unscaled
    run(UpdateBeat, update)
  end,
  lateUpdate = function()
    run(LateUpdateBeat, lateUpdate)
    frame.DeltaTime, frame.UnscaledDeltaTime = nil, nil
  end,
  fixedUpdate = function(step)
    frame.DeltaTime, frame.UnscaledDeltaTime = step, step
    run(FixedUpdateBeat, fixedUpdate)
    frame.DeltaTime, frame.UnscaledDeltaTime = nil, nil
  end,
  endBeats = Beat.EndAll,
  resume = resume,
  encode = storage.encode,
  decode = storage.decode,
}
