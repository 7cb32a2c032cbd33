-- What Lua's math library lacks.

local Maths = {}

function Maths.Clamp(value, low, high)
  return math.min(math.max(value, low), high)
end

-- Moves a value towards a target by at most one step.
function Maths.MoveTowards(value, target, step)
  return Maths.Clamp(target, value - step, value + step)
end

return Maths
