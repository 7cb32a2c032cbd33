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

local function clear(beat)
  beat.count, beat.gaps, beat.functions, beat.selves = 0, 0, {}, {}
  -- The entries with the same key are chained in order, so that removing one needs no search among all.
  beat.first, beat.last, beat.following = {}, {}, {}
end

-- Many objects share their functions. Two userdata may stand for one object.
local function keyOf(f, owner)
  return type(owner) == "table" and owner or f
end

function Beat.New()
  local beat = setmetatable({ running = 0 }, Beat)
  clear(beat)
  return beat
end

-- Adds a function; it gets the value given here as its argument.
function Beat:Add(f, owner)
  if type(f) ~= "function" then
    error("bad argument #1 to 'Add' (function expected, got " .. type(f) .. ")", 2)
  end
  local key, place = keyOf(f, owner), self.count + 1
  self.count, self.functions[place], self.selves[place] = place, f, owner
  local last = self.last[key]
  if last then
    self.following[last] = place
  else
    self.first[key] = place
  end
  self.last[key] = place
end

-- Removes the first matching entry.
function Beat:Remove(f, owner)
  local functions, selves, following, key = self.functions, self.selves, self.following, keyOf(f, owner)
  local place, before = self.first[key], nil
  while place and not (functions[place] == f and selves[place] == owner) do
    place, before = following[place], place
  end
  if not place then
    return
  end
  if before then
    following[before] = following[place]
  else
    self.first[key] = following[place]
  end
  if self.last[key] == place then
    self.last[key] = before
  end
  functions[place], selves[place], following[place] = false, nil, nil
  self.gaps = self.gaps + 1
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

-- Compacts the list once it consists mostly of gaps.
function Beat:Close()
  if self.gaps < self.count / 2 + 16 then
    return
  end
  local functions, selves, count = self.functions, self.selves, self.count
  clear(self)
  for place = 1, count do
    if functions[place] then
      self:Add(functions[place], selves[place])
    end
  end
end

return Beat
