-- Assignments to a field of a value: t.Position.x = 5 is compiled as __writable(t).Position.x = 5, see ValueWrites.cs.

local binding = ... -- what these scripts and C# share: see ScriptState.Binding.cs

local error, type, rawequal, setmetatable, getmetatable, tostring, unpack = error, type, rawequal, setmetatable, getmetatable, tostring, unpack
local getinfo, getlocal, getupvalue, format = debug.getinfo, debug.getlocal, debug.getupvalue, string.format
-- They tell class tables, C# objects and copied values from everything else: see classes.lua.
local ids, kinds, copies = binding.ClassNumbers, binding.kinds, binding.copies

local function canWrite(object, name)
  local meta = getmetatable(object)
  if ids[object] then
    return meta.kind.staticSet[name]
  elseif kinds[meta] then
    return kinds[meta].set[name] or kinds[meta].meta.setItem
  end
  return not copies[meta] or object[name] ~= nil
end

-- Stands for a C# object, and for the copied values that are read from it, until a field is assigned. Its own keys are tables, which
-- can't be names of the value's.
local Place = {}
local Value, Holder, Key, Source = {}, {}, {}, {}

local function placeOf(value, holder, key, source)
  return setmetatable({ [Value] = value, [Holder] = holder or false, [Key] = key, [Source] = source or false }, Place)
end

function Place.__index(place, key)
  local value = place[Value][key]
  if type(value) == "function" then
    return function(self, ...)
      local result
      if rawequal(self, place) then
        result = value(place[Value], ...)
      else
        result = value(self, ...)
      end
      return copies[getmetatable(result)] and placeOf(result, nil, key, key) or result
    end
  end
  return copies[getmetatable(value)] and placeOf(value, place, key) or value
end

-- Reads again, since other fields may have been assigned meanwhile.
local function current(place)
  local holder = place[Holder]
  if holder then
    return current(holder)[place[Key]]
  end
  return place[Value]
end

function Place.__newindex(place, name, new)
  local isBack = false
  repeat
    local source, value = place[Source], current(place)
    if source and (isBack or not getmetatable(value).__len) then
      error(format("%s returns a copy, which nobody else would see change: keep it in a variable, and pass it on when it is complete", source), 2)
    elseif not canWrite(value, name) then
      if isBack and getmetatable(new).__len then
        return -- an array may be the very one that the object has
      end
      local meta = getmetatable(value)
      error(format("'%s' has no variable '%s' that can be written", copies[meta] or (kinds[meta] or meta.kind).name, tostring(name)), 2)
    end
    value[name] = new
    place, name, new, isBack = place[Holder], place[Key], value, true
  until not place
end

-- What Lua calls a variable of the script in its messages.
local function scopeOf(name)
  local i, found = 1, getlocal(3, 1)
  while found and found ~= name do
    i = i + 1
    found = getlocal(3, i)
  end
  if found then
    return "local"
  end
  local f = getinfo(3, "f").func
  i, found = 1, getupvalue(f, 1)
  while found and found ~= name do
    i = i + 1
    found = getupvalue(f, i)
  end
  return found and "upvalue" or "global"
end

-- Stands for a value without fields, and fails as the value itself would: only when it is read, and with its name.
local Fieldless = {}

function Fieldless.__index(value)
  local kind, name, isField = unpack(value[Value])
  error(format("attempt to index %s '%s' (a %s value)", isField and "field" or scopeOf(name), name, kind), 2)
end

function string.__writable(value, name, isField)
  local isTable = type(value) == "table"
  if isTable and not ids[value] then
    return value
  end
  local meta = getmetatable(value)
  if isTable or kinds[meta] then
    return placeOf(value)
  elseif name and meta == nil then
    return setmetatable({ [Value] = { type(value), name, isField } }, Fieldless)
  end
  return value
end

_G.__writable = string.__writable -- for scripts that have no room for a variable
