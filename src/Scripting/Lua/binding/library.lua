-- Where Lua's own library would end the process, compile scripts wrongly or load them otherwise than the game's, it is replaced here.

local binding = ... -- what these scripts and C# share: see ScriptState.Binding.cs

local ffi = require("ffi")
local error, type, next, rawset, setmetatable, getmetatable, pcall, xpcall =
  error, type, next, rawset, setmetatable, getmetatable, pcall, xpcall
local find, format, concat = string.find, string.format, table.concat
local trace = binding.Trace

-- An older LuaJIT compiles ordinary scripts wrongly: see LuaLibrary.cs. So there all are interpreted, also if one switches the compiler on.
if not binding.mayCompile then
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

-- Coroutines that start each other, and the callbacks of gsub, use up the stack of the program itself, which ends without a word
-- if nobody checks. All other recursion ends at a limit of Lua's.
local demandStack, resume, create, substitute = binding.demandStack, coroutine.resume, coroutine.create, string.gsub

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

-- Finalisers run whenever memory is needed, also inside C#, which their errors must not unwind.
local function guarded(finaliser)
  if type(finaliser) ~= "function" then
    return finaliser
  end
  return function(...)
    local done, message = xpcall(finaliser, trace, ...)
    if not done then
      binding.report(message)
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

-- The process ends at once, so the program saves what it has to before that.
local exit = os.exit

function os.exit(...)
  binding.prepareExit()
  exit(...)
end

-- Scripts can require what was preloaded, and the game's own files.
package.loaders = { package.loaders[1], binding.load }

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
    local prepared, short = binding.withValueWrites(code)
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

-- How C# adds modules and switches the compiler.

function binding.Preload(name, opener)
  package.preload[name] = opener
end

function binding.SetLoaded(name, opener)
  package.loaded[name] = opener(name)
end

function binding.SetCompiler(isOn)
  if isOn then
    jit.on()
  else
    jit.off()
    jit.flush()
  end
end

-- The host functions that the base scripts use.
package.loaded["scripting.host"] = {
  isNull = binding.isNull,
  report = binding.report,
  wait = binding.wait,
  waitSeconds = binding.waitSeconds,
  trace = trace,
  class = binding.class,
}
