-- Coroutines that wait for the game: Wait.Run(function() Wait.Seconds(1) print("later") end).

local host = require("scripting.host")

-- Programs of some earlier builds take the number last.
local wait, waitSeconds = host.wait, host.waitSeconds
if host.waitFor then
  wait = function(number, what) host.waitFor(what, number) end
  waitSeconds = function(number, seconds) host.waitSeconds(seconds, number) end
end

Wait = {}

-- The waiting coroutines by the number under which the program calls them back, and those numbers by coroutine.
local waiting, numbers, last = {}, {}, 0

-- The coroutines that were stopped while they ran: their next wait never ends.
local stopped = setmetatable({}, { __mode = "k" })

-- Ends the wait of a coroutine, if it has one.
local function forget(co)
  local number = numbers[co]
  if number then
    waiting[number], numbers[co] = nil, nil
  end
end

local function continue(co, ...)
  local ok, message = coroutine.resume(co, ...)
  if not ok then
    host.report(host.trace(message, co))
  end
end

-- Runs a function up to its first wait.
function Wait.Run(f, ...)
  if type(f) ~= "function" then
    error("bad argument #1 to 'Run' (function expected, got " .. type(f) .. ")", 2)
  end
  local co = coroutine.create(f)
  continue(co, ...)
  return co
end

-- Stops a coroutine at its wait, or at its next one if it is running. Without one there is nothing to do.
function Wait.Stop(co)
  if co == nil then
    return
  elseif type(co) ~= "thread" then
    error("bad argument #1 to 'Stop' (coroutine expected, got " .. type(co) .. ")", 2)
  elseif coroutine.status(co) ~= "suspended" then
    stopped[co] = true
  end
  forget(co)
end

local function suspend(startWait, what)
  local co = coroutine.running()
  if not coroutine.isyieldable() then
    error("only a coroutine can wait (see Wait.Run), and not in a file that require is running", 3)
  end
  if stopped[co] then
    stopped[co] = nil
    return coroutine.yield()
  end
  last = last + 1
  local number = last
  startWait(number, what)
  waiting[number], numbers[co] = co, number
  coroutine.yield()
  -- Somebody else may have resumed it, who takes the place of the wait.
  forget(co)
end

-- Waits for a wait object, an operation or a routine; without one for the next frame. Returns what it waited for.
function Wait.For(what)
  suspend(wait, what)
  return what
end

function Wait.Frame()
  suspend(wait)
end

-- Game time, which stands still while the time scale is 0.
function Wait.Seconds(seconds)
  suspend(waitSeconds, seconds)
end

-- These two wait objects have no state, so all coroutines share them.
local physicsStep, endOfFrame

function Wait.PhysicsStep()
  physicsStep = physicsStep or Engine.WaitForPhysicsStep.New()
  suspend(wait, physicsStep)
end

function Wait.EndOfFrame()
  endOfFrame = endOfFrame or Engine.WaitForEndOfFrame.New()
  suspend(wait, endOfFrame)
end

return function(number)
  local co = waiting[number]
  if co then
    forget(co)
    continue(co)
  end
end
