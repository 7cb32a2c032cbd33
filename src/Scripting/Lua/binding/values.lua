-- Values that aren't objects: the maths types, 64-bit integers and lists, and how calls pass them.

local binding = ... -- what these scripts and C# share: see ScriptState.Binding.cs

local ffi = require("ffi")
local type, setmetatable, loadstring, select, unpack = type, setmetatable, loadstring, select, unpack
local find, gsub, format, concat = string.find, string.gsub, string.format, table.concat
local istype, int64, uint64 = ffi.istype, ffi.typeof("int64_t"), ffi.typeof("uint64_t")

-- The maths types exist from the start, so that C# can make values of them. The base script fills them.
local function maths(name)
  local class = {}
  class.__index = class
  _G[name], binding[name] = class, class
  return class
end

local Vector2, Vector3, Vector4, Quaternion, Color =
  maths("Vector2"), maths("Vector3"), maths("Vector4"), maths("Quaternion"), maths("Color")

-- The names of their fields, for C#.
binding.X, binding.Y, binding.Z, binding.W = "x", "y", "z", "w"
binding.R, binding.G, binding.B, binding.A = "r", "g", "b", "a"

-- Integers that a number can't hold exactly come as two halves.
local function wide(high, low, unsigned)
  if low then
    return (unsigned and uint64 or int64)(high) * 4294967296LL + low
  end
  return high
end

-- 1 for a signed and 2 for an unsigned 64-bit integer, 0 for everything else.
local function width(value)
  return istype(int64, value) and 1 or istype(uint64, value) and 2 or 0
end

-- For each shape character: the values that C# returns, the expression that assembles them, and the fields that a setter passes.
local marshalling = {
  v = { "a#", "a#" },
  i = { "a#, b#", "wide(a#, b#)" },
  u = { "a#, b#", "wide(a#, b#, true)" },
  ["2"] = { "x#, y#", "set({ x = x#, y = y# }, Vector2)", { "x", "y" } },
  ["3"] = { "x#, y#, z#", "set({ x = x#, y = y#, z = z# }, Vector3)", { "x", "y", "z" } },
  ["4"] = { "x#, y#, z#, w#", "set({ x = x#, y = y#, z = z#, w = w# }, Vector4)", { "x", "y", "z", "w" } },
  q = { "x#, y#, z#, w#", "set({ x = x#, y = y#, z = z#, w = w# }, Quaternion)", { "x", "y", "z", "w" } },
  c = { "r#, g#, b#, a#", "set({ r = r#, g = g#, b = b#, a = a# }, Color)", { "r", "g", "b", "a" } },
}

local function compile(code)
  local head = "local set, wide, Vector2, Vector3, Vector4, Quaternion, Color = ... return function(f) return "
  return loadstring(head .. code .. " end", "=[C#]")(setmetatable, wide, Vector2, Vector3, Vector4, Quaternion, Color)
end

local function asItIs(f)
  return f
end

-- A table of functions by shape, each of which is made when it is first needed.
local function byShape(make)
  return setmetatable({}, { __index = function(made, shape)
    made[shape] = make(shape)
    return made[shape]
  end })
end

-- Wrapper factories by result shape. Scripts call the C# function directly, or through a closure that assembles its results.
local callers = byShape(function(shape)
  if not find(shape, "[^v]") then
    return asItIs
  end
  local arriving, given = {}, {}
  for i = 1, #shape do
    local rule = marshalling[shape:sub(i, i)]
    arriving[i], given[i] = gsub(rule[1], "#", i), gsub(rule[2], "#", i)
  end
  return compile(format("function(...) local %s = f(...) return %s end", concat(arriving, ", "), concat(given, ", ")))
end)

-- Wrapper factories for setters: maths values are passed to C# as their components, and static setters have no self.
local function writers(self)
  return byShape(function(shape)
    local fields = marshalling[shape][3]
    if not fields then
      return asItIs
    end
    local code = "function(%sv) if type(v) ~= 'table' then return f(%sv) end return f(%sv.%s) end"
    return compile(format(code, self, self, self, concat(fields, ", v.")))
  end)
end

local objectWriters, staticWriters = writers("self, "), writers("")

-- Calls a function, with its last argument, a list, expanded into separate arguments.
local function spread(f, ...)
  local count = select("#", ...)
  local arguments = { ... }
  local list = arguments[count]
  for i = 0, #list - 1 do
    arguments[count + i] = list[i]
  end
  return f(unpack(arguments, 1, count - 1 + #list))
end

binding.Wide, binding.Width, binding.Spread = wide, width, spread
binding.callers, binding.objectWriters, binding.staticWriters = callers, objectWriters, staticWriters
