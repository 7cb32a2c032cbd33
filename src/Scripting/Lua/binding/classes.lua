-- Builds the classes that scripts see from the functions that C# provides.

local binding = ... -- what these scripts and C# share: see ScriptState.Binding.cs

local error, type, rawget, rawset, pairs, setmetatable, getmetatable, tostring, tonumber =
  error, type, rawget, rawset, pairs, setmetatable, getmetatable, tostring, tonumber
local match, gmatch, format = string.match, string.gmatch, string.format
local build, callers, objectWriters, staticWriters = binding.build, binding.callers, binding.objectWriters, binding.staticWriters

-- The tables of the classes by their ids, and the other way round.
local classes, ids = {}, {}

-- The metatable of a class until its first use.
local unbuilt = {
  __index = function(class, name)
    build(ids[class])
    return class[name]
  end,
  __newindex = function(class, name, value)
    build(ids[class])
    if rawget(class, name) ~= nil then
      rawset(class, name, value)
    else
      return getmetatable(class).__newindex(class, name, value)
    end
  end,
  __call = function(class, ...)
    build(ids[class])
    if not getmetatable(class).__call then
      error(format("attempt to call '%s' (a table value)", tostring(class)), 2)
    end
    return class(...)
  end,
}

-- The table that holds the last name of a path, and that name.
local function open(path)
  local at = _G
  for name in gmatch(path, "([^.]+)%.") do
    local inner = rawget(at, name)
    if type(inner) ~= "table" then
      inner = {}
      rawset(at, name, inner)
    end
    at = inner
  end
  return at, match(path, "[^.]+$")
end

-- Declares a class under its name; its members are built on first use. A second class with the same name replaces it, and the
-- first one's objects keep their members. An enum has its values from the start, since scripts iterate over them.
local function declare(id, path, values)
  local class = classes[id]
  if path then
    local at, name = open(path)
    class = class or rawget(at, name)
    if type(class) ~= "table" or (ids[class] or id) ~= id then
      class = {}
    end
    rawset(at, name, class)
  end
  if not classes[id] then
    class = class or {}
    classes[id], ids[class] = class, id
    setmetatable(class, unbuilt)
    for name, value in gmatch(values or "", "(%S+)=(%S+)") do
      rawset(class, name, tonumber(value))
    end
  end
  return class
end

-- Declares a class that is created when a script requires it.
local function offer(id, path, values)
  package.preload[path] = function()
    return declare(id, path, values)
  end
end

-- An event can only be added to and removed from: o.Event = o.Event + f. Returns what reading it gives, and a function that takes what is
-- assigned to it apart: the accessor to call, and the handler.
local function event(name, add, remove)
  local function misuse(level)
    local text = "The event '%s' can only appear on the left hand side of += or -= when used outside of the type '%s'"
    error(format(text, name, match(name, "^(.*)%.")), level)
  end
  local function misused()
    misuse(3)
  end
  local this = {}
  local function change(action)
    return function(_, handler)
      return { event = this, action = action, handler = handler }
    end
  end
  setmetatable(this, {
    __add = change(add), __sub = change(remove), __index = misused, __newindex = misused, __call = misused,
    __tostring = function() return name end,
  })
  return this, function(value)
    if type(value) ~= "table" or rawget(value, "event") ~= this then
      misuse(4)
    end
    return value.action, value.handler
  end
end

-- What each kind of member adds to a class.
local members = {
  method = function(new, name, shape, f) rawset(new.class, name, callers[shape](f)) end,
  constant = function(new, name, _, value) rawset(new.class, name, value) end,
  get = function(new, name, shape, f) new.get[name] = callers[shape](f) end,
  set = function(new, name, shape, f) new.set[name] = objectWriters[shape](f) end,
  staticGet = function(new, name, shape, f) new.staticGet[name] = callers[shape](f) end,
  staticSet = function(new, name, shape, f) new.staticSet[name] = staticWriters[shape](f) end,
  meta = function(new, name, shape, f) new.meta[name] = callers[shape](f) end,
  make = function(new, _, _, f) new.make = f end,

  -- An event takes two rows: its add accessor, then its remove accessor.
  add = function(new, _, _, f) new.add = f end,
  event = function(new, name, _, f)
    local this, read = event(new.name .. "." .. name, new.add, f)
    new.get[name] = function() return this end
    new.set[name] = function(self, value)
      local action, handler = read(value)
      return action(self, handler)
    end
  end,
  staticEvent = function(new, name, _, f)
    local this, read = event(new.name .. "." .. name, new.add, f)
    new.staticGet[name] = function() return this end
    new.staticSet[name] = function(value)
      local action, handler = read(value)
      return action(handler)
    end
  end,
}

-- Iteration: lists by index, all other collections with a C# enumerator.

local function nextItem(list, i)
  i = i + 1
  if i < #list then
    return i, list[i]
  end
end

local function iterator(begin, move)
  if not begin then
    return function(list) return nextItem, list, -1 end
  end
  return function(collection) return move, begin(collection) end
end

local function copy(from)
  local to = {}
  for name, value in pairs(from or {}) do
    to[name] = value
  end
  return to
end

-- Sets up member lookup on the instances of a class.
local function finishObjects(new)
  local class, get, set, meta, name = new.class, new.get, new.set, new.meta, new.name
  local item, setItem = meta.item, meta.setItem

  function meta.__index(self, member)
    local read = get[member]
    if read then
      return read(self)
    end
    local method = class[member]
    if method == nil and item then
      return item(self, member)
    end
    return method
  end

  function meta.__newindex(self, member, value)
    local write = set[member]
    if write then
      return write(self, value)
    elseif setItem then
      return setItem(self, member, value)
    end
    error(format("'%s' has no variable '%s' that can be written", name, tostring(member)), 2)
  end
end

-- Sets up member lookup on the class table. Derived classes inherit everything but the constructor.
local function finishClass(new, base)
  local class, staticGet, staticSet, name = new.class, new.staticGet, new.staticSet, new.name
  for member, value in pairs(base or {}) do
    if type(value) == "function" and member ~= "New" and rawget(class, member) == nil then
      rawset(class, member, value)
    end
  end
  setmetatable(class, {
    kind = new,
    __call = new.make,
    __tostring = function() return name end,
    __index = function(_, member)
      local read = staticGet[member]
      if read then
        return read()
      end
      return base and member ~= "New" and base[member] or nil
    end,
    __newindex = function(_, member, value)
      local write = staticSet[member]
      if write then
        return write(value)
      elseif type(value) ~= "function" then
        error(format("'%s' has no variable '%s' that can be written", name, tostring(member)), 2)
      end
      rawset(class, member, value) -- a function that a script adds
    end,
  })
end

-- The classes of C# objects by the metatable of the objects, and those metatables whose values are copies of what C# has.
local kinds, copies = {}, {
  [binding.Vector2] = "Vector2", [binding.Vector3] = "Vector3", [binding.Vector4] = "Vector4",
  [binding.Quaternion] = "Quaternion", [binding.Color] = "Color",
}

-- Fills a class. Its members come in rows of four: kind, name, shape and function. Returns the metatable of its objects.
local function define(id, name, baseId, rows, isCopied)
  local base = baseId and declare(baseId)
  if base and getmetatable(base) == unbuilt then
    build(baseId)
  end
  local inherited = base and getmetatable(base).kind or {}
  local new = {
    name = name,
    class = declare(id),
    get = copy(inherited.get),
    set = copy(inherited.set),
    staticGet = copy(inherited.staticGet),
    staticSet = copy(inherited.staticSet),
    meta = { __gc = binding.collect, __eq = binding.same, __tostring = binding.text },
  }
  for i = 1, #rows, 4 do
    members[rows[i]](new, rows[i + 1], rows[i + 2], rows[i + 3])
  end
  if new.meta.__len then
    rawset(new.class, "iter", iterator(new.meta.begin, new.meta.move))
  end
  finishObjects(new)
  finishClass(new, base)
  kinds[new.meta], copies[new.meta] = new, isCopied and name or nil
  return new.meta
end

-- C# keeps the userdata of objects in the first two: see RegistryKey.cs.
binding.Objects, binding.Living = setmetatable({}, { __mode = "v" }), {}
binding.ClassNumbers, binding.Declare, binding.Define, binding.Offer = ids, declare, define, offer
binding.kinds, binding.copies = kinds, copies
