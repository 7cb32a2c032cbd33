-- The client runs this file once all scripts can be found.

local Assets = require("lib.assets")
local Client = require("lib.client")
local Sounds = require("lib.sounds")
local Texts = require("lib.texts")
local Widgets = require("ui.widgets")
local DepthView = require("court.depthview")
local Visitor = require("court.visitor")
local Chat = require("screens.chat")
local Hud = require("screens.hud")
local Picture = require("screens.picture")
local console = require("screens.console")
local device = require("screens.device")
local drawing = require("screens.drawing")
local festival = require("screens.festival")

-- Every layer but that of the UI, which has a camera of its own.
local WorldLayers = 0xffffffdf

local function showLoading(isShown)
  Engine.GameObject.Find("Loading"):GetComponent(Engine.Canvas).Enabled = isShown
end

-- The title has been read once somebody looks around.
local function hideTitle()
  Engine.GameObject.Find("Title"):GetOrAddComponent(Engine.CanvasGroup):DoAlpha(1, 0, 1.5)
end

local function toggle(window)
  return function() window:Toggle() end
end

Wait.Run(function()
  if not Assets.Start() then
    return
  end
  Texts.Start()
  Widgets.Start()
  if not Assets.Scene("scenes", "court") then
    return
  end
  Engine.Camera.Main.CullingMask = WorldLayers
  Visitor.Start(hideTitle)
  DepthView.Restore()
  Chat.Start()
  Hud.Start({
    Festival = { "Festival", toggle(festival) },
    Drawing = { "Drawing", toggle(drawing) },
    Device = { "Device", toggle(device) },
    Console = { "Console", toggle(console) },
    Language = { "中文", Texts.Switch },
    Picture = { "Picture", Picture.Take },
    Restart = { "Restart", function() GameRoot.Instance:Restart() end },
  })
  showLoading(false)
  print_log("The court is open")
  Hud.Say(I18N.GetString("Drag to look around, W A S D to walk"), 6)
  Sounds.Begin("sounds", "evening.asset")
end)

Client.OnStop(function()
  showLoading(true)
end)
