-- Rotations. a * b turns by b first; a rotation times a vector turns the vector. Euler angles are degrees and turn by z, then
-- x, then y.

require("base.components")(Quaternion, "Quaternion", { "x", "y", "z", "w" })

local new = Quaternion.New
local sin, cos, asin, acos, atan2, abs, sqrt, rad, deg, pi =
  math.sin, math.cos, math.asin, math.acos, math.atan2, math.abs, math.sqrt, math.rad, math.deg, math.pi

local EqualDot = 0.999999
local GimbalLock = 0.99999

function Quaternion.New(x, y, z, w)
  return new(x, y, z, w or 1)
end

function Quaternion.__eq(a, b)
  return a:Dot(b) > EqualDot
end

function Quaternion.__mul(a, b)
  if b.w then
    return new(
      a.w * b.x + a.x * b.w + a.y * b.z - a.z * b.y,
      a.w * b.y - a.x * b.z + a.y * b.w + a.z * b.x,
      a.w * b.z + a.x * b.y - a.y * b.x + a.z * b.w,
      a.w * b.w - a.x * b.x - a.y * b.y - a.z * b.z)
  end
  local x = 2 * (a.y * b.z - a.z * b.y)
  local y = 2 * (a.z * b.x - a.x * b.z)
  local z = 2 * (a.x * b.y - a.y * b.x)
  return Vector3.New(
    b.x + a.w * x + a.y * z - a.z * y,
    b.y + a.w * y + a.z * x - a.x * z,
    b.z + a.w * z + a.x * y - a.y * x)
end

function Quaternion:Unit()
  local length = sqrt(self:Dot(self))
  return length > 1e-6 and new(self.x / length, self.y / length, self.z / length, self.w / length) or new(0, 0, 0, 1)
end

function Quaternion:Inverse()
  return new(-self.x, -self.y, -self.z, self.w)
end

function Quaternion.AngleAxis(degrees, axis)
  local unit, half = axis:Normalized(), rad(degrees) / 2
  local s = sin(half)
  return unit == Vector3.New() and new(0, 0, 0, 1) or new(unit.x * s, unit.y * s, unit.z * s, cos(half))
end

function Quaternion.Euler(x, y, z)
  if type(x) == "table" then
    x, y, z = x.x, x.y, x.z
  end
  local sx, cx = sin(rad(x) / 2), cos(rad(x) / 2)
  local sy, cy = sin(rad(y) / 2), cos(rad(y) / 2)
  local sz, cz = sin(rad(z) / 2), cos(rad(z) / 2)
  return new(cy * sx * cz + sy * cx * sz, sy * cx * cz - cy * sx * sz, cy * cx * sz - sy * sx * cz, cy * cx * cz + sy * sx * sz)
end

function Quaternion:ToEuler()
  local x, y, z, w = self.x, self.y, self.z, self.w
  local sine = 2 * (w * x - y * z)
  local ex, ey, ez
  if abs(sine) > GimbalLock then
    -- Straight up or down leaves only the sum of the other two angles: all of it is given to y.
    local sign = sine > 0 and 1 or -1
    ex, ey, ez = sign * pi / 2, sign * 2 * atan2(sign * y, w), 0
  else
    ex = asin(sine)
    ey = atan2(2 * (w * y + x * z), 1 - 2 * (x * x + y * y))
    ez = atan2(2 * (w * z + x * y), 1 - 2 * (x * x + z * z))
  end
  return Vector3.New(deg(ex) % 360, deg(ey) % 360, deg(ez) % 360)
end

-- Degrees between two rotations.
function Quaternion.Angle(a, b)
  local dot = abs(a:Dot(b))
  return dot > EqualDot and 0 or deg(2 * acos(dot))
end

-- Spherical linear interpolation from a to b.
function Quaternion.Slerp(a, b, fraction)
  fraction = fraction < 0 and 0 or fraction > 1 and 1 or fraction
  local dot = a:Dot(b)
  local sign = dot < 0 and -1 or 1
  dot = dot * sign
  local first, second = 1 - fraction, fraction * sign
  if dot < EqualDot then
    local angle = acos(dot)
    first, second = sin(first * angle) / sin(angle), sin(fraction * angle) / sin(angle) * sign
  end
  return new(
    a.x * first + b.x * second, a.y * first + b.y * second, a.z * first + b.z * second, a.w * first + b.w * second):Unit()
end

-- The rotation that looks along a direction, with another one as up; and the shortest turn from one direction to another.
Quaternion.Look, Quaternion.FromTo = Engine.Rotations.Look, Engine.Rotations.FromTo
