-- Screens as a game builds them: a status bar, and below it one sheet for each tab of the panel.

local Assets = require("lib.assets")
local Widgets = require("ui.widgets")

local Stop = { Title = "User interface" }

-- Each has a prefab and a module of its name.
local Sheets = { { name = "models", tab = "Models" }, { name = "bag", tab = "Bag" }, { name = "lettering", tab = "Lettering" } }

local function open(visit, name)
  local screen = Assets.Load("stops/ui", name .. ".prefab", Engine.GameObject):Instantiate(Widgets.layer)
  visit:Own(screen)
  require("stops.ui." .. name).Fill(visit, screen.Transform)
  return screen
end

function Stop.Enter(visit)
  local panel = visit.Panel
  open(visit, "hero")
  for number, sheet in ipairs(Sheets) do
    panel:Page(sheet.tab)
    local screen, page = open(visit, sheet.name), panel.pages[number].transform.GameObject
    screen:SetActive(page.ActiveSelf)
    visit:EachFrame(function() screen:SetActive(page.ActiveSelf) end)
  end
end

function Stop.Pose()
  Wait.Seconds(1.5)
end

return Stop
