-- Tables as bytes, for what outlives the scripts.

local type, getmetatable, pairs, error = type, getmetatable, pairs, error
local buffer = require("string.buffer").new({ metatable = { Vector2, Vector3, Vector4, Quaternion, Color } })
local isKept = { [Vector2] = true, [Vector3] = true, [Vector4] = true, [Quaternion] = true, [Color] = true }

-- The buffer drops other metatables, and with them the methods of an object.
local function check(value)
  if type(value) == "table" then
    local meta = getmetatable(value)
    if meta and not isKept[meta] then
      error("it has a metatable of the scripts", 0)
    end
    for key, item in pairs(value) do
      check(key)
      check(item)
    end
  end
end

return {
  encode = function(value)
    local bytes = buffer:reset():encode(value):get() -- fails for cycles
    check(value)
    return bytes
  end,
  decode = function(bytes)
    return buffer:set(bytes):decode()
  end,
}
