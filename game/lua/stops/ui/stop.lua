-- Screens as a game builds them: a main screen over the world, and a menu of pages. pages.lua says how to add one.

local Assets = require("lib.assets")
local Hero = require("stops.ui.hero")
local Menu = require("stops.ui.menu")
local Occluder = require("stops.ui.occluder")
local Pages = require("stops.ui.pages")
local Player = require("stops.ui.player")
local Steering = require("stops.ui.steering")
local Widgets = require("ui.widgets")

local Stop = { Title = "User interface" }

local function create(visit, name, parent)
  return visit:Own(Assets.Load("stops/ui", name .. ".prefab", Engine.GameObject):Instantiate(parent)).Transform
end

function Stop.Enter(visit)
  local cast = create(visit, "cast", nil)
  visit.Player = Player.New(visit)
  visit.Hero = Hero.Fill(visit, create(visit, "hero", Widgets.layer), cast)
  Widgets.MoveWhenUpright(visit.Hero.root:Find("Controls"), 0, 74)
  Widgets.MoveWhenUpright(visit.Hero.root:Find("Controls/Steering"), -290, 0)
  visit.Menu = Menu.New(visit, create(visit, "menu", Widgets.layer))
  Occluder.Follow(visit, visit.Menu.window)
  Steering.Start(visit, visit.Hero:Find("Joystick", UIJoystick), cast:Find("Wanderer"), cast:Find("Deer").Position)
  -- UI_PAGE=bag opens that page at once.
  visit.Menu:Open(os.getenv("UI_PAGE"))
end

function Stop.Play(visit)
  visit.Menu:Open(nil)
  Wait.Seconds(0.2)
  Hero.Play(visit, visit.Hero)
  Steering.Play(visit.Hero:Find("Joystick", UIJoystick), visit.Hero:Find("Wanderer"))
  for _, name in ipairs(Pages) do
    local page, sheet = require("stops.ui." .. name), visit.Menu:Open(name)
    Wait.Frame()
    page.Play(visit, sheet)
  end
  visit.Menu:Open(nil)
end

function Stop.Pose(visit)
  visit.Menu:Open(os.getenv("UI_PAGE") or Pages[1])
  Wait.Seconds(1.5)
end

return Stop
