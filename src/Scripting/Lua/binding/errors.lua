-- The texts and tracebacks of errors.

local binding = ... -- what these scripts and C# share: see ScriptState.Binding.cs

local type, rawequal, pairs, getmetatable, tostring, pcall = type, rawequal, pairs, getmetatable, tostring, pcall
local traceback, find, gsub, format, concat = debug.traceback, string.find, string.gsub, string.format, table.concat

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

binding.Trace, binding.Thrown = trace, thrown
