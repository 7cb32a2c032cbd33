-- A wanderer in the court: movement, combat, looks and a cut-scene.

local Assets = require("lib.assets")
local CameraEffects = require("tour.cameraeffects")
local Controls = require("stops.actors.controls")
local Ground = require("lib.ground")
local Hero = require("stops.actors.hero")
local Hud = require("screens.hud")
local Looks = require("stops.actors.looks")
local Key = Engine.Key

local RecoilDegrees, RecoilSeconds = 9, 0.4

local Stop = { Title = "The wanderer" }

local function attack(visit)
  local post = visit.Cast:Find("Post")
  if not visit.Hero:Attack(post, post:Find("Hurt point")) then
    return
  end
  local yaw, elapsed = post.EulerAngles.y, 0
  while elapsed < RecoilSeconds do
    Wait.Frame()
    elapsed = math.min(elapsed + Time.DeltaTime, RecoilSeconds)
    local fraction = elapsed / RecoilSeconds
    post.LocalEulerAngles = Vector3.New(-RecoilDegrees * math.sin(3 * math.pi * fraction) * (1 - fraction), yaw, 0)
  end
end

-- The hero takes the stand-in's part, and stays where the cut-scene ends.
local function playCutScene(visit)
  local hero, scene = visit.Hero, visit.Cast:Find("Cut-scene")
  if hero.IsBusy then
    return
  end
  hero:Halt()
  visit.Flying.IsOn, visit.Riding.IsOn, hero.IsBusy = false, false, true
  local controller, mark, hasEnded = scene:GetComponent(CGController), scene:Find("Mark"), false
  controller:AddActor(hero.Model.GameObject, "Hero")
  -- After the first playback the track is the hero's own, so there is no stand-in to take the attachment from.
  hero.Model.GameObject:GetOrAddComponent(AttachTransform).target = mark
  controller:SetPlayEndCallback(function() hasEnded = true end)
  controller:Play()
  Controls.MountCamera(scene:Find("Dolly"))
  visit:Run(function()
    while not hasEnded do
      hero.Mover:SetPosition(mark.Position)
      hero.Mover:SetRotation(mark.Rotation)
      Wait.Frame()
    end
    hero.Model.LocalPosition, hero.Model.LocalEulerAngles = Vector3.New(0, 0, 0), Vector3.New(0, 0, 0)
    Controls.MountCamera(visit.Cast:Find("Rig"))
    hero.IsBusy = false
  end)
end

function Stop.Enter(visit)
  CameraEffects.Start(visit)
  Ground.Load(visit)
  local cast = Engine.EngineObject.Instantiate(Assets.Load("stops/actors", "cast.prefab", Engine.GameObject)).Transform
  local hero = Hero.New(visit, cast:Find("Hero"))
  visit.Cast, visit.Hero = cast, hero

  local function jump() hero:Jump() end
  local function strike() attack(visit) end
  visit.Rig = Controls.Start(visit, hero, cast:Find("Rig"), { [Key.Space] = jump, [Key.F] = strike })

  local panel = visit.Panel
  panel:Page("Moves")
  panel:Buttons({ "Jump", jump }, { "Attack", strike })
  visit.Flying = panel:Switch("Fly", false, function(on)
    visit.Riding.IsOn = visit.Riding.IsOn and not on
    hero:SetFlying(on)
  end)
  visit.Riding = panel:Switch("Ride", false, function(on)
    visit.Flying.IsOn = visit.Flying.IsOn and not on
    hero:SetRiding(on)
  end)
  Looks.AddEffects(panel, hero)
  Looks.AddFace(panel, hero, visit.Rig)
  panel:Page("Story")
  panel:Buttons({ "Cut-scene", function() playCutScene(visit) end }, { "Skip", function() cast:Find("Cut-scene"):GetComponent(CGController):Skip() end })
  Hud.Say(I18N.GetString("Click or W A S D to run, Space to jump, F to attack, drag to look around"), 8)
end

-- Rides round the pond, then plays the cut-scene to its end, fast.
function Stop.Play(visit)
  local hero, goal = visit.Hero, { x = 9.3, z = 3.2 }
  visit.Riding.IsOn = true
  assert(hero:GoTo(goal), "There is no path round the pond.")
  while hero:IsMoving() do
    Wait.Frame()
  end
  local position = hero.Transform.Position
  assert(math.abs(position.x - goal.x) + math.abs(position.z - goal.z) < 1, "The hero didn't get round the pond.")
  assert(hero.Model.LocalPosition.y > 1, "The rider isn't in the saddle.")

  playCutScene(visit)
  visit.Cast:Find("Cut-scene"):GetComponent(CGController):SetTimeLineSpeed(10)
  while hero.IsBusy do
    Wait.Frame()
  end
  assert(math.abs(hero.Transform.Position.z - 1) < 0.1, "The hero didn't follow the cut-scene.")
end

return Stop
