-- A wanderer in the court: movement, combat, looks and a cut-scene.

local Assets = require("lib.assets")
local Camera = require("tour.herocamera")
local CameraEffects = require("tour.cameraeffects")
local Controls = require("tour.herocontrols")
local CutScene = require("stops.actors.cutscene")
local Face = require("stops.actors.face")
local Ground = require("lib.ground")
local Hero = require("tour.hero")
local Hud = require("screens.hud")
local Looks = require("stops.actors.looks")
local Widgets = require("ui.widgets")
local Key = Engine.Key

local PostMargin = 0.5  -- metres that paths keep from the post's axis

local Stop = { Title = "The wanderer" }

-- The post's recoil state raises the event for the hit-stop.
local function attack(visit)
  local post = visit.Cast:Find("Post")
  if visit.Hero:Attack(post, post:Find("Hurt point")) then
    post:GetComponent(Engine.Animator):SetTrigger("hit")
    post:GetComponent(ActorRender):PlayBlinkEffect(Color.New(1, 0.8, 0.4, 1))
  end
end

-- The post isn't part of the court's baked navigation mesh, so it is carved out.
local function setUpPost(visit, onClick)
  local post = visit.Cast:Find("Post")
  local position = post.Position
  NavMeshFindWay.SetBlockWall(position.x - PostMargin, position.z - PostMargin, position.x + PostMargin, position.z + PostMargin)
  post:GetComponent(ClickableObject):SetClickListener(function() visit:Run(onClick) end)
end

local function waitUntilIdle(hero)
  while hero.IsBusy or hero:IsMoving() do
    Wait.Frame()
  end
end

function Stop.Enter(visit)
  CameraEffects.Start(visit)
  Ground.Load(visit)
  Assets.Prewarm("figure", { "bolt.prefab", "impact.prefab", "dust-ring.prefab" })
  local cast = Engine.EngineObject.Instantiate(Assets.Load("stops/actors", "cast.prefab", Engine.GameObject)).Transform
  local hero = Hero.New(cast:Find("Hero"))
  visit.Cast, visit.Hero, visit.CutScene = cast, hero, CutScene.New(visit, cast:Find("Cut-scene"))

  local function jump() hero:Jump() end
  local function strike() attack(visit) end
  visit.Camera = Camera.New(visit, hero, { "Garden", "Gate", "Lanterns", "Outskirts", "Post" })
  Controls.Start(visit, hero, visit.Camera.Rig, { [Key.Space] = jump, [Key.F] = strike })
  visit:EachFrame(function() hero:Update() end)
  setUpPost(visit, strike)

  local panel = visit.Panel
  panel:Page("Moves")
  local actions = panel:Buttons({ "Jump", jump }, { "Attack", strike })
  visit.Flying = panel:Switch("Fly", false, function(on)
    visit.Riding.IsOn = visit.Riding.IsOn and not on
    hero:SetFlying(on)
  end)
  visit.Riding = panel:Switch("Ride", false, function(on)
    visit.Flying.IsOn = visit.Flying.IsOn and not on
    hero:SetRiding(on)
  end)
  actions[3] = panel:Button("Cut-scene", function() visit.CutScene:Play() end)
  visit:EachFrame(function()
    Widgets.SetEnabled(actions[1], hero:CanAct())
    Widgets.SetEnabled(actions[2], hero:CanAct())
    Widgets.SetEnabled(actions[3], visit.CutScene:CanPlay())
  end)
  panel:OnPlay("Skip", function()
    cast:Find("Cut-scene/Bars/Top/Skip"):GetComponent(Engine.UI.Button).Click:Invoke()
    waitUntilIdle(hero)
  end)
  local restoreLooks = Looks.AddPage(panel, hero)
  Face.AddPage(visit, hero, restoreLooks)
  Hud.Say(8, "Click or W A S D to run, Space to jump, F to attack, drag to look around")
end

-- Zooms in, rides round the pond and up to the wall, dismounts, runs, then plays the cut-scene to its end, fast.
function Stop.Play(visit)
  local hero, rig, goal, wallX = visit.Hero, visit.Camera.Rig, { x = 9.3, z = 3.2 }, 10.6
  local distance = rig.Distance
  rig:ChangeAngle(Vector2.New(7, -90))
  rig.Distance = 1.2
  Wait.Seconds(1)
  assert(math.abs(rig.Transform.EulerAngles.y - 270) < 1, "Zoomed in, the camera circles the hero.")
  rig.Distance = distance
  visit.Riding.IsOn = true
  assert(hero:GoTo(goal), "There is no path round the pond.")
  waitUntilIdle(hero)
  local position = hero.Transform.Position
  assert(math.abs(position.x - goal.x) + math.abs(position.z - goal.z) < 1, "The hero didn't get round the pond.")
  assert(hero.Model.LocalPosition.y > 1, "The rider isn't in the saddle.")
  assert(Engine.Camera.Main.Transform.Position.x < wallX, "The camera has passed through the wall.")
  assert(hero:GoTo({ x = wallX, z = -7 }), "There is no path to the foot of the wall.")
  waitUntilIdle(hero)
  assert(wallX - hero.Transform.Position.x > 1, "The deer's head is in the wall.")

  visit.Riding.IsOn = false
  Wait.Seconds(0.4)
  assert(hero.Model:Find("Bip001").Position.y > 0.7, "The hero is still sitting after the ride.")
  hero:GoTo({ x = 6, z = -7 })
  local speed
  while hero:IsMoving() do
    speed = hero.Model:GetComponent(Engine.Animator):GetFloat("speed")
    Wait.Frame()
  end
  assert(speed < hero:Speed(), "The hero stops dead.")

  visit.CutScene:Play()
  visit.CutScene.Controller:SetTimeLineSpeed(10)
  waitUntilIdle(hero)
  assert(math.abs(hero.Transform.Position.z - 1) < 0.1, "The hero didn't follow the cut-scene.")
end

return Stop
