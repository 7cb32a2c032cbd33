-- The client runs this file once all scripts can be found.

-- The server is asked first, as its answer takes a moment.
local Servers = require("lib.servers")
Servers.Find(function() end)

local Assets = require("lib.assets")
local Client = require("lib.client")
local Developer = require("lib.developer")
local LodMeshes = require("lib.lodmeshes")
local Quality = require("lib.quality")
local Sounds = require("lib.sounds")
local Texts = require("lib.texts")
local Widgets = require("ui.widgets")
local Tour = require("tour")
local Soundscape = require("tour.soundscape")
local TourCommands = require("tour.commands")
local Chat = require("screens.chat")
local Curtain = require("screens.curtain")
local DepthView = require("screens.depthview")
local Hud = require("screens.hud")
local Screenshot = require("screens.screenshot")
local console = require("screens.console")
local device = require("screens.device")
local drawing = require("screens.drawing")
local festival = require("screens.festival")
local tourMenu = require("screens.tour")
local update = require("update")

local function toggle(window)
  return function() window:Toggle() end
end

Developer.Start()

update(Servers.FindAssets, function()
  Assets.IsInHurry = true
  Assets.Load("settings", "post-effects.asset", Engine.EngineObject)
  Quality.Start()
  LodMeshes.Start()
  Texts.Start()
  Widgets.Start()
  Chat.Start()
  Hud.Start({
    Tour = { "Tour", toggle(tourMenu) },
    Festival = { "Festival", toggle(festival) },
    Drawing = { "Drawing", toggle(drawing) },
    Device = { "Device", toggle(device) },
    Console = { "Console", toggle(console) },
    Language = { "中文", Texts.Switch },
    Screenshot = { "Screenshot", function() Wait.Run(Screenshot.Take) end },
    Restart = { "Restart", function() GameRoot.Instance:Restart() end },
  })
  Tour.OnArrival(function() Assets.IsInHurry = false end)
  Tour.OnArrival(DepthView.Restore)
  Tour.OnArrival(Soundscape.Start)
  TourCommands.Run()
  Tour.Start()
  Sounds.Begin("sounds", "evening.asset")
  Sounds.Start()
end)

Client.OnStop(Curtain.Drop)
