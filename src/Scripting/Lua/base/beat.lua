-- A list of functions that are called every frame. They may add and remove each other meanwhile: what is added joins the next run.

local host = require("scripting.host")
local xpcall, trace = xpcall, host.trace

local Beat = {}
Beat.__index = Beat

-- Set once the game ends: the rest of a beat that is running isn't called, whoever has made it.
local hasEnded = false

function Beat.EndAll()
  hasEnded = true
end

function Beat.New()
  return setmetatable({ count = 0, functions = {}, selves = {}, running = 0, hasGaps = false }, Beat)
end

-- Adds a function; it gets the value given here as its argument.
function Beat:Add(f, owner)
  if type(f) ~= "function" then
    error("bad argument #1 to 'Add' (function expected, got " .. type(f) .. ")", 2)
  end
  self.count = self.count + 1
  self.functions[self.count], self.selves[self.count] = f, owner
end

-- Removes the first matching entry.
function Beat:Remove(f, owner)
  for i = 1, self.count do
    if self.functions[i] == f and self.selves[i] == owner then
      self.functions[i], self.selves[i] = false, nil
      self.hasGaps = true
      break
    end
  end
end

-- An error in one function is logged; the others run all the same.
function Beat:Run()
  self.running = self.running + 1
  for i = 1, self.count do
    local f = not hasEnded and self.functions[i]
    if f then
      local ok, message = xpcall(f, trace, self.selves[i])
      if not ok then
        host.report(message)
      end
    end
  end
  self.running = self.running - 1
  if self.running == 0 then
    self:Close()
  end
end

-- Compacts the list after removals.
function Beat:Close()
  if not self.hasGaps then
    return
  end
  local functions, selves, kept = self.functions, self.selves, 0
  for i = 1, self.count do
    local f, owner = functions[i], selves[i]
    functions[i], selves[i] = nil, nil
    if f then
      kept = kept + 1
      functions[kept], selves[kept] = f, owner
    end
  end
  self.count, self.hasGaps = kept, false
end

return Beat
