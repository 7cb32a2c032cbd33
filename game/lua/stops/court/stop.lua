-- The court itself, to walk through. What it offers lies behind the buttons of the dock.

local Assets = require("lib.assets")
local CameraEffects = require("tour.cameraeffects")
local Chat = require("screens.chat")
local Festival = require("stops.court.festival")
local Hud = require("screens.hud")
local Servers = require("lib.servers")
local Texts = require("lib.texts")
local Walker = require("tour.walker")
local Widgets = require("ui.widgets")
local UI = Engine.UI

local Stop = { Title = "Lantern Court", ShowsTitle = true }

-- The title has been read once somebody looks around.
local function hideTitle()
  Engine.GameObject.Find("Title"):GetOrAddComponent(Engine.CanvasGroup):DoAlpha(1, 0, 1.5)
end

function Stop.Enter(visit)
  CameraEffects.Start(visit)
  Walker.Start(visit, hideTitle)
  Hud.Say(6, "Drag to look around, W A S D to walk")
end

local function click(path)
  Widgets.Part(Widgets.layer, path, UI.Button).Click:Invoke()
  Wait.Frame()
end

local function flipSwitches(window)
  for i = 0, window.ChildCount - 1 do
    local toggle = window:GetChild(i):GetComponent(UI.Toggle)
    for _ = 1, toggle and 2 or 0 do
      toggle.IsOn = not toggle.IsOn
      Wait.Seconds(0.1)
    end
  end
end

local function findServer()
  local hasServer
  Servers.Find(function(server) hasServer = server ~= nil end)
  while hasServer == nil do
    Wait.Frame()
  end
  return hasServer
end

-- Says more than a line holds, in characters of several bytes.
local function chat()
  local board = Widgets.Part(Widgets.layer, "chat/Lines/Text", UI.Text)
  repeat
    Chat.Say(("灯"):rep(200))
    Wait.Seconds(0.5)
  until board.text ~= ""
  assert(board.text:find("灯…", 1, true), "A long line was cut inside a character.")
end

-- The festival needs the server, unless it was fetched before.
local function celebrate(hasServer)
  if not hasServer and not Assets.IsHere("festival") then
    return
  end
  local button = Widgets.Part(Widgets.layer, "Lantern festival/button", UI.Button)
  while not button.IsActiveAndEnabled do
    Wait.Frame()
  end
  button.Click:Invoke()
  while Festival.LanternCount() < 3 do
    Wait.Frame()
  end
  button.Click:Invoke()
end

function Stop.Play()
  click("dock/Tour")
  click("dock/Drawing")
  flipSwitches(Widgets.layer:Find("Drawing"))
  click("dock/Device")
  click("dock/Console")
  ExecuteGm("Engine.Time.FrameCount")
  click("dock/Festival")
  local hasServer = findServer()
  celebrate(hasServer)
  if hasServer then
    chat()
  end
  click("dock/Festival")
  for _ = 1, 2 do
    Texts.Switch()
    Wait.Seconds(0.2)
  end
end

return Stop
