-- A line of script at a time, run in the game as it is.

local Commands = require("lib.commands")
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

-- Runs a line; of an expression it shows the value.
local function run(line)
  add("<color=#ffc57d>› " .. line .. "</color>")
  local answer, succeeded = Commands.Evaluate(line)
  if answer ~= "" then
    add(succeeded and answer or "<color=#ff9080>" .. answer .. "</color>")
  end
end

return Window.New("Console", function(window)
  -- Above the answers, so that it stays under the pointer.
  Widgets.Input(window, "A line of Lua", run)
  note = Widgets.Note(window, "Try: Engine.Time.Scale = 3")
end)
