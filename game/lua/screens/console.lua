-- A line of script at a time, run in the game as it is.

local Commands = require("lib.commands")
local Widgets = require("ui.widgets")
local Window = require("ui.window")
local UI = Engine.UI

local MostAnswers = 20
local MostHeight = 440 -- canvas units, which leaves the dock free

local answers = {}
local note, layout

-- The newest answer stands at the top, below the line that is written. What has no room further down is cut off.
local function add(answer)
  table.insert(answers, 1, answer)
  answers[MostAnswers + 1] = nil
  note.text = table.concat(answers, "\n")
  layout.PreferredHeight = math.min(note.PreferredHeight, MostHeight)
end

-- Runs a line; of an expression it shows the value.
local function run(line)
  local answer, succeeded = Commands.Evaluate(line)
  local question = "<color=#ffc57d>› " .. line .. "</color>"
  if answer ~= "" then
    question = question .. "\n" .. (succeeded and answer or "<color=#ff9080>" .. answer .. "</color>")
  end
  add(question)
end

return Window.New("Console", function(window)
  Widgets.Input(window, "A line of Lua", run)
  note = Widgets.Note(window, "Try: Engine.Time.Scale = 3")
  layout = note.GameObject:AddComponent(UI.LayoutElement)
end)
