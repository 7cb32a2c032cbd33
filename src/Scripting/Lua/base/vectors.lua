-- Vector2, Vector3 and Vector4. Calls into C# take any table with the same fields.

local components = require("base.components")
local sqrt, acos, deg = math.sqrt, math.acos, math.deg

local ShortestDirection = 1e-5

components(Vector2, "Vector2", { "x", "y" })
components(Vector3, "Vector3", { "x", "y", "z" })
components(Vector4, "Vector4", { "x", "y", "z", "w" })

for _, class in ipairs({ Vector2, Vector3, Vector4 }) do
  function class:Length()
    return sqrt(self:Dot(self))
  end

  function class:LengthSquared()
    return self:Dot(self)
  end

  -- The vector with length 1; zero if it is too short to have a direction.
  function class:Normalized()
    local length = self:Length()
    return length > ShortestDirection and self / length or class.New()
  end

  function class.Distance(a, b)
    return (a - b):Length()
  end

  -- Degrees between two directions.
  function class.Angle(a, b)
    local cosine = a:Normalized():Dot(b:Normalized())
    return deg(acos(cosine < -1 and -1 or cosine > 1 and 1 or cosine))
  end
end

function Vector3.Cross(a, b)
  return Vector3.New(a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x)
end

-- The part of the vector that lies in the plane with this normal.
function Vector3:ProjectOnPlane(normal)
  local square = normal:LengthSquared()
  return square == 0 and self or self - normal * (self:Dot(normal) / square)
end
