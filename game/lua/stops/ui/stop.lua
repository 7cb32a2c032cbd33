-- Screens as a game builds them: a main screen over the world, and a menu of pages. pages.lua says how to add one.

local Assets = require("lib.assets")
local Hero = require("stops.ui.hero")
local Menu = require("stops.ui.menu")
local Pages = require("stops.ui.pages")
local Widgets = require("ui.widgets")

local Stop = { Title = "User interface" }

local function show(visit, name)
  return visit:Own(Assets.Load("stops/ui", name .. ".prefab", Engine.GameObject):Instantiate(Widgets.layer)).Transform
end

function Stop.Enter(visit)
  Hero.Fill(visit, show(visit, "hero"))
  visit.Menu = Menu.New(visit, show(visit, "menu"))
end

function Stop.Play(visit)
  for _, name in ipairs(Pages) do
    local page, sheet = require("stops.ui." .. name), visit.Menu:Open(name)
    Wait.Frame()
    if page.Play then
      page.Play(visit, sheet)
    end
  end
  visit.Menu:Open(nil)
end

-- UI_PAGE=bag chooses the page of the screenshot and of the benchmark.
function Stop.Pose(visit)
  visit.Menu:Open(os.getenv("UI_PAGE") or Pages[1])
  Wait.Seconds(1.5)
end

return Stop
