-- The main screen: the script writes variables and listens to events, and the prefab's binds do the rest.

local View = require("stops.ui.view")
local Widgets = require("ui.widgets")

local Blow, Remedy = 300, 600
local CooldownSeconds = 0.8

local Hero = {}

local function attachPlate(plate, figure)
  plate.Canvas, plate.Target = Widgets.canvas, figure:Find("Head")
end

function Hero.Fill(visit, screen, cast)
  local view, player = View.New(visit, screen), visit.Player
  player:Follow(function()
    view:Set({
      name = player:Name(), level = player.Level, coins = player.Coins,
      health = player.Health, max = player.MaxHealth, fraction = player.Health / player.MaxHealth,
      isPageOpen = player.IsPageOpen, showsPlates = player.ShowsPlates, showsJoystick = player.ShowsJoystick,
    })
  end)
  for _, name in ipairs({ "Wanderer", "Deer" }) do
    attachPlate(view:Find(name, Brennik.UIFollowTarget), cast:Find(name))
  end

  view:On("Heal", function() player:AddHealth(Remedy) end)
  view:On("Fight", function()
    Widgets.Part(cast, "Wanderer/Model", Engine.Animator):SetTrigger("attack")
    player:AddHealth(-Blow)
    local left = CooldownSeconds
    while left > 0 do
      view:Set({ cooldown = left / CooldownSeconds })
      Wait.Frame()
      left = left - Time.DeltaTime
    end
    view:Set({ cooldown = 0 })
  end)
  return view
end

function Hero.Play(visit, view)
  local function isGrey(name)
    return not view:Find(name, Engine.UI.Button).Interactable
  end
  view:Click("Heal")
  assert(isGrey("Heal") and isGrey("Ride") and not isGrey("Fight"))
  view:Click("Fight")
  assert(isGrey("Fight") and not isGrey("Heal"))
  Wait.Seconds(CooldownSeconds + 0.1)
  assert(not isGrey("Fight") and visit.Player.Health == visit.Player.MaxHealth - Blow)
end

return Hero
