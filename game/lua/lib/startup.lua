-- The client runs this file once all scripts can be found.

local Assets = require("lib.assets")
local Client = require("lib.client")
local Sounds = require("lib.sounds")
local Texts = require("lib.texts")
local Widgets = require("ui.widgets")
local Hud = require("screens.hud")
local DrawingWindow = require("screens.drawing")
local FestivalWindow = require("screens.festival")

local function showLoading(isShown)
  Engine.GameObject.Find("Loading"):GetComponent(Engine.Canvas).Enabled = isShown
end

Wait.Run(function()
  if not Assets.Start() then
    return
  end
  Texts.Start()
  Widgets.Start()
  Assets.Scene("scenes", "court")
  Engine.Camera.Main.CullingMask = 0xffffffdf -- all but the UI
  Hud.Start({
    { "festival", "Festival", function() FestivalWindow:Toggle() end },
    { "drawing", "Drawing", function() DrawingWindow:Toggle() end },
    { "device", "Device", function() end },
    { "console", "Console", function() end },
    { "language", "中文", Texts.Switch },
    { "picture", "Picture", function() end },
    { "restart", "Restart", function() GameRoot.Instance:Restart() end },
  })
  showLoading(false)
  Sounds.Begin("sounds", "evening.asset")
end)

Client.OnStop(function()
  showLoading(true)
  Texts.Stop()
end)
