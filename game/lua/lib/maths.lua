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

-- Moves a point out of a circle on the ground. Returns the x and z to which it has to go.
function Maths.KeepOff(x, z, centerX, centerZ, radius)
  local dx, dz = x - centerX, z - centerZ
  local distance = math.sqrt(dx * dx + dz * dz)
  if distance >= radius or distance == 0 then
    return x, z
  end
  return centerX + dx / distance * radius, centerZ + dz / distance * radius
end

return Maths
