-- The first script of every game: what all others can count on. It returns the functions that the program calls.

local host = require("scripting.host")

require("base.vectors")
require("base.quaternion")
require("base.color")
local Beat = require("base.beat")
local resume = require("base.wait")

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
  end
  return collection:iter()
end

UpdateBeat = Beat.New()
LateUpdateBeat = Beat.New()
FixedUpdateBeat = Beat.New()

-- The times of the running beat, to be read without a call into C#. The other clocks are those of the engine.
Time = setmetatable({ DeltaTime = 0, UnscaledDeltaTime = 0, PhysicsStep = 0.02 }, { __index = Engine.Time })

return {
  update = function(delta, unscaled)
    Time.DeltaTime, Time.UnscaledDeltaTime = delta, unscaled
    UpdateBeat:Run()
  end,
  lateUpdate = function()
    LateUpdateBeat:Run()
  end,
  fixedUpdate = function(step)
    Time.PhysicsStep = step
    FixedUpdateBeat:Run()
  end,
  resume = resume,
}
