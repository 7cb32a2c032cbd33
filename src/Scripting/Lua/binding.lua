-- Builds the classes that scripts see from the functions that C# provides.

local host = ...

local ffi = require("ffi")
local error, type, rawget, rawset, rawequal, pairs, ipairs, select, unpack =
  error, type, rawget, rawset, rawequal, pairs, ipairs, select, unpack
local setmetatable, getmetatable, tostring, tonumber, pcall, xpcall, loadstring =
  setmetatable, getmetatable, tostring, tonumber, pcall, xpcall, loadstring
local traceback, getinfo, getlocal, getupvalue, find, gsub, match, gmatch, format, concat =
  debug.traceback, debug.getinfo, debug.getlocal, debug.getupvalue, string.find, string.gsub, string.match, string.gmatch, string.format, table.concat
local istype, int64, uint64 = ffi.istype, ffi.typeof("int64_t"), ffi.typeof("uint64_t")

-- An older LuaJIT compiles ordinary scripts wrongly: see LuaLibrary.cs. So there all are interpreted, also if one switches the compiler on.
if not host.mayCompile then
  jit.off()
  function jit.on() end
end

-- The library's own one ends after the first item once it was called some 40,000 times.
function table.foreach(t, f)
  if type(t) ~= "table" then
    error(format("bad argument #1 to 'foreach' (table expected, got %s)", type(t)), 2)
  elseif type(f) ~= "function" then
    error(format("bad argument #2 to 'foreach' (function expected, got %s)", type(f)), 2)
  end
  for key, value in next, t do
    local result = f(key, value)
    if result ~= nil then
      return result
    end
  end
end

-- The maths types exist from the start, so that C# can make values of them. The base script fills them.
local function maths(name)
  local class = {}
  class.__index = class
  _G[name] = class
  return class
end

local Vector2, Vector3, Vector4, Quaternion, Color =
  maths("Vector2"), maths("Vector3"), maths("Vector4"), maths("Quaternion"), maths("Color")

-- The last error that isn't a string: its text, its value, and whether C# has just passed it on. C# knows only the text; whoever
-- catches the error in the end gets the value.
local thrown = {}

local MaxShownFields = 8

-- A table without a text of its own is shown with its fields.
local function describe(value)
  local meta = getmetatable(value)
  if type(value) ~= "table" or (type(meta) == "table" and meta.__tostring) then
    local hasText, text = pcall(tostring, value)
    return hasText and text or "an error without a text"
  end
  local fields = {}
  for name, field in pairs(value) do
    if #fields == MaxShownFields then
      fields[#fields + 1] = "..."
      break
    end
    fields[#fields + 1] = format("%s = %s", tostring(name), tostring(field))
  end
  return "{ " .. concat(fields, ", ") .. " }"
end

-- Gives an error that isn't a string its text, with the traceback.
local function traceValue(value, thread)
  if not (thrown[3] and rawequal(value, thrown[2])) then
    thrown[1], thrown[2] = thread and traceback(thread, describe(value)) or traceback(describe(value), 3), value
  end
  thrown[3] = false
  return thrown[1]
end

-- An error gets its traceback where it is raised. One that came through C# has it already. That of a coroutine is read when
-- the coroutine has ended. When the stack has overflown there is little room for this function.
local function trace(message, thread)
  if type(message) ~= "string" then
    return traceValue(message, thread)
  elseif find(message, "\nstack traceback:\n", 1, true) then
    return message
  end
  return thread and traceback(thread, message) or traceback(message, 2)
end

-- Scripts see only their own frames: those of the binding go, this function's among them.
function debug.traceback(...)
  local message, level = ...
  local text
  if type(message) ~= "thread" and type(level) == "number" then
    text = traceback(message, level + 1)
  else
    text = traceback(...)
  end
  return type(text) == "string" and gsub(text, "\n\t%[C#%][^\n]*", "") or text
end

-- Coroutines that start each other, and the callbacks of gsub, use up the stack of the program itself, which ends without a word
-- if nobody checks. All other recursion ends at a limit of Lua's.
local demandStack, resume, create, substitute = host.demandStack, coroutine.resume, coroutine.create, string.gsub

function coroutine.resume(...)
  demandStack()
  return resume(...)
end

-- An error gets the place of the call in front, as always, but not again at each of thousands of levels.
local function fail(message)
  error(message, type(message) == "string" and find(message, "stack overflow", 1, true) and 0 or 2)
end

local function finish(isDone, ...)
  if isDone then
    return ...
  end
  return fail(...)
end

function coroutine.wrap(f)
  if type(f) ~= "function" then
    error("bad argument #1 to 'wrap' (function expected, got " .. type(f) .. ")", 2)
  end
  local co = create(f)
  return function(...)
    demandStack()
    return finish(resume(co, ...))
  end
end

function string.gsub(text, pattern, replacement, most)
  if type(replacement) ~= "string" then
    demandStack()
  end
  return substitute(text, pattern, replacement, most)
end

-- Integers that a number can't hold exactly come as two halves.
local function wide(high, low, unsigned)
  if low then
    return (unsigned and uint64 or int64)(high) * 4294967296LL + low
  end
  return high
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

local function same(f)
  return f
end

-- Wrapper factories by result shape. Scripts call the C# function directly, or through a closure that assembles its results.
local callers = setmetatable({}, { __index = function(callers, shape)
  if not find(shape, "[^v]") then
    callers[shape] = same
    return same
  end
  local arriving, given = {}, {}
  for i = 1, #shape do
    local rule = marshalling[shape:sub(i, i)]
    arriving[i], given[i] = gsub(rule[1], "#", i), gsub(rule[2], "#", i)
  end
  callers[shape] = compile(format("function(...) local %s = f(...) return %s end", concat(arriving, ", "), concat(given, ", ")))
  return callers[shape]
end })

-- Wrapper factories for setters: maths values are passed to C# as their components, and static setters have no self.
local function writer(shape, self)
  local fields = marshalling[shape][3]
  if not fields then
    return same
  end
  local code = "function(%sv) if type(v) ~= 'table' then return f(%sv) end return f(%sv.%s) end"
  return compile(format(code, self, self, self, concat(fields, ", v.")))
end

local function writers(self)
  return setmetatable({}, { __index = function(writers, shape)
    writers[shape] = writer(shape, self)
    return writers[shape]
  end })
end

local objectWriters, staticWriters = writers("self, "), writers("")

-- Events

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

-- Classes

local classes, ids = {}, {}
local build = host.build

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

local function copy(from)
  local to = {}
  for name, value in pairs(from or {}) do
    to[name] = value
  end
  return to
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
    new = new,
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
  [Vector2] = "Vector2", [Vector3] = "Vector3", [Vector4] = "Vector4", [Quaternion] = "Quaternion", [Color] = "Color",
}

-- Fills a class. Its members come in rows of four: kind, name, shape and function. Returns the metatable of its objects.
local function define(id, name, baseId, rows, isCopied)
  local base = baseId and declare(baseId)
  if base and getmetatable(base) == unbuilt then
    build(baseId)
  end
  local inherited = base and getmetatable(base).new or {}
  local new = {
    name = name,
    class = declare(id),
    get = copy(inherited.get),
    set = copy(inherited.set),
    staticGet = copy(inherited.staticGet),
    staticSet = copy(inherited.staticSet),
    meta = { __gc = host.collect, __eq = host.same, __tostring = host.text },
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

-- Assignments to a field of a value: t.Position.x = 5 is compiled as __writable(t).Position.x = 5, see ValueWrites.cs.

local function canWrite(object, name)
  local meta = getmetatable(object)
  if ids[object] then
    return meta.new.staticSet[name]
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
      error(format("'%s' has no variable '%s' that can be written", copies[meta] or (kinds[meta] or meta.new).name, tostring(name)), 2)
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

-- Declares a class that is created when a script requires it.
local function offer(id, path, values)
  package.preload[path] = function()
    return declare(id, path, values)
  end
end

-- Finalisers run whenever memory is needed, also inside C#, which their errors must not unwind.
local function guarded(finaliser)
  if type(finaliser) ~= "function" then
    return finaliser
  end
  return function(...)
    local done, message = xpcall(finaliser, trace, ...)
    if not done then
      host.report(message)
    end
  end
end

local newproxy, gc, metatype = newproxy, ffi.gc, ffi.metatype

function _G.newproxy(like)
  local proxy = newproxy(like)
  if like == true then
    setmetatable(getmetatable(proxy), { __newindex = function(meta, name, value)
      rawset(meta, name, name == "__gc" and guarded(value) or value)
    end })
  end
  return proxy
end

function ffi.gc(value, finaliser)
  return gc(value, guarded(finaliser))
end

function ffi.metatype(type, meta)
  meta.__gc = guarded(meta.__gc)
  return metatype(type, meta)
end

local exit = os.exit

function os.exit(...)
  host.prepareExit()
  exit(...)
end

package.loaders = { package.loaders[1], host.load }

-- Code that scripts load themselves is prepared as their own was.
local load, loadfile = load, loadfile

local function readAll(read)
  local pieces = {}
  for piece in read do
    if piece == "" then
      break
    end
    pieces[#pieces + 1] = piece
  end
  return concat(pieces)
end

function _G.load(code, name, ...)
  if type(code) == "function" then
    local isRead, text = pcall(readAll, code)
    if not isRead then
      return nil, text
    end
    code, name = text, name or "=(load)"
  end
  if type(code) == "string" then
    local prepared, short = host.withValueWrites(code)
    local f = prepared and (load(prepared, name or code, ...) or load(short, name or code, ...))
    if f then
      return f
    end
  end
  return load(code, name, ...)
end

_G.loadstring = _G.load

function _G.loadfile(path, ...)
  local file = path and io.open(path, "rb")
  if not file then
    return loadfile(path, ...)
  end
  local code = file:read("*a")
  file:close()
  return _G.load(code, "@" .. path, ...)
end

function _G.dofile(path)
  local f, message = _G.loadfile(path)
  if not f then
    error(message, 0)
  end
  return f()
end

-- 1 for a signed and 2 for an unsigned 64-bit integer, 0 for everything else.
local function width(value)
  return istype(int64, value) and 1 or istype(uint64, value) and 2 or 0
end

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

local function preload(name, opener)
  package.preload[name] = opener
end

local function load(name, opener)
  package.loaded[name] = opener(name)
end

local function setCompiler(isOn)
  if isOn then
    jit.on()
  else
    jit.off()
    jit.flush()
  end
end

-- The host functions that the base scripts use.
package.loaded["scripting.host"] = {
  isNull = host.isNull,
  report = host.report,
  wait = host.wait,
  waitSeconds = host.waitSeconds,
  trace = trace,
  class = host.class,
}

-- In the order of RegistryKey.
return {
  trace, thrown, setmetatable({}, { __mode = "v" }), {}, ids, declare, define, offer, width, wide, spread, preload, load, setCompiler,
  Vector2, Vector3, Vector4, Quaternion, Color,
  "x", "y", "z", "w", "r", "g", "b", "a",
}
