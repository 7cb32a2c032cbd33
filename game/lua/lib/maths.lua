-- What Lua's math library lacks.

local Maths = {}

function Maths.Clamp(value, low, high)
  return math.min(math.max(value, low), high)
end

-- Moves a value towards a target by at most one step.
function Maths.MoveTowards(value, target, step)
  return Maths.Clamp(target, value - step, value + step)
end

-- The shortest turn from one angle to another, in degrees from -180 to 180.
function Maths.DeltaAngle(from, to)
  return (to - from + 180) % 360 - 180
end

return Maths
