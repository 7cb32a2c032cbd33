-- A line of script at a time, run in the game as it is.

local Widgets = require("ui.widgets")
local Window = require("ui.window")

local MostLines = 12

local lines = {}
local note

local function add(line)
  lines[#lines + 1] = line
  while #lines > MostLines do
    table.remove(lines, 1)
  end
  if note then
    note.text = table.concat(lines, "\n")
  end
end

local function show(succeeded, ...)
  if not succeeded then
    return add("<color=#ff9080>" .. tostring((...)) .. "</color>")
  end
  local results = {}
  for i = 1, select("#", ...) do
    results[i] = tostring((select(i, ...)))
  end
  if #results > 0 then
    add(table.concat(results, "    "))
  end
end

-- Runs a line; of an expression it shows the value.
local function run(line)
  add("<color=#ffc57d>› " .. line .. "</color>")
  local f, message = loadstring("return " .. line, "=console")
  if not f then
    f, message = loadstring(line, "=console")
  end
  if f then
    show(pcall(f))
  else
    show(false, message)
  end
end

-- The client's own tools send their lines here.
ExecuteGm = run
SendInfoToLuaConsole = add

return Window.New("Console", function(window)
  note = Widgets.Note(window, "Try: Engine.Time.Scale = 3")
  Widgets.Input(window, "A line of Lua", run)
end)
