-- Coroutines that wait for the game: Wait.Run(function() Wait.Seconds(1) print("later") end).

local host = require("scripting.host")

Wait = {}

-- The waiting coroutines by the number under which the program calls them back.
local waiting, last = {}, 0

local function continue(co, ...)
  local ok, message = coroutine.resume(co, ...)
  if not ok then
    host.report(host.trace(message, co))
  end
end

-- Runs a function up to its first wait.
function Wait.Run(f, ...)
  local co = coroutine.create(f)
  continue(co, ...)
  return co
end

-- Cancels a waiting coroutine.
function Wait.Stop(co)
  for number, waiter in pairs(waiting) do
    if waiter == co then
      waiting[number] = nil
    end
  end
end

local function suspend(startWait, what)
  local co = coroutine.running()
  if not co then
    error("only a coroutine can wait: see Wait.Run", 3)
  end
  last = last + 1
  waiting[last] = co
  startWait(last, what)
  coroutine.yield()
end

-- Waits for a wait object, an operation or a routine; without one for the next frame. Returns what it waited for.
function Wait.For(what)
  suspend(host.wait, what)
  return what
end

function Wait.Frame()
  Wait.For()
end

-- Game time, which stands still while the time scale is 0.
function Wait.Seconds(seconds)
  suspend(host.waitSeconds, seconds)
end

-- These two wait objects have no state, so all coroutines share them.
local physicsStep, endOfFrame

function Wait.PhysicsStep()
  physicsStep = physicsStep or Engine.WaitForPhysicsStep.New()
  Wait.For(physicsStep)
end

function Wait.EndOfFrame()
  endOfFrame = endOfFrame or Engine.WaitForEndOfFrame.New()
  Wait.For(endOfFrame)
end

return function(number)
  local co = waiting[number]
  waiting[number] = nil
  if co then
    continue(co)
  end
end
