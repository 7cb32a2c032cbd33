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

-- Waits for a wait object, an operation or a routine; without one for the next frame. Returns what it waited for.
function Wait.For(what)
  local co = coroutine.running()
  if not co then
    error("only a coroutine can wait: see Wait.Run", 2)
  end
  last = last + 1
  waiting[last] = co
  host.wait(last, what)
  coroutine.yield()
  return what
end

function Wait.Frame()
  Wait.For()
end

-- Game time, which stands still while the time scale is 0.
function Wait.Seconds(seconds)
  Wait.For(Engine.WaitSeconds.New(seconds))
end

function Wait.PhysicsStep()
  Wait.For(Engine.WaitForPhysicsStep.New())
end

function Wait.EndOfFrame()
  Wait.For(Engine.WaitForEndOfFrame.New())
end

return function(number)
  local co = waiting[number]
  waiting[number] = nil
  if co then
    continue(co)
  end
end
