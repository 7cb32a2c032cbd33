-- The hills outside the gate: a height-field terrain with grass, drawn by the GPU-driven or the CPU renderers.

local Camera = require("tour.herocamera")
local Controls = require("tour.herocontrols")
local Ground = require("lib.ground")
local Hero = require("tour.hero")
local Hud = require("screens.hud")
local Key = Engine.Key

local HoofHeight = 0.07  -- metres from the joint to the ground

local Stop = { Title = "Hills", Scene = { "stops/terrain", "hills" } }

function Stop.Enter(visit)
  Ground.Load(visit)
  -- The CPU renderer builds the ground's collider when it first draws.
  Wait.Frame()
  local hero = Hero.New(Engine.GameObject.Find("Hero").Transform)
  hero.Mover:SetPosition(-2, 0, 17)
  visit.Hero = hero
  local camera = Camera.New(visit, hero, { "Scenery" })
  Controls.Start(visit, hero, camera.Rig, { [Key.Space] = function() hero:Jump() end })
  visit:EachFrame(function() hero:Update() end)

  local panel, paths = visit.Panel, reflect("SrpEngine.Terrain.TerrainPaths")
  local function pathSwitch(label, property)
    visit:Set(paths, property, paths[property])
    panel:Switch(label, paths[property], function(on) paths[property] = on end)
  end
  pathSwitch("Ground on the GPU", "IsGroundGpuDriven")
  pathSwitch("Grass on the GPU", "AreDetailsGpuDriven")
  panel:Switch("Ride", false, function(on) hero:SetRiding(on) end)
  Hud.Say(8, "Click or W A S D to run, Space to jump, drag to look around")
end

-- Runs off the path, round the standing stone, and mounts on the slope there.
function Stop.Play(visit)
  local hero, goal = visit.Hero, { x = 5, z = 22 }
  assert(hero:GoTo(goal), "There is no path into the grass.")
  while hero:IsMoving() do
    Wait.Frame()
  end
  local position = hero.Transform.Position
  assert(math.abs(position.x - goal.x) + math.abs(position.z - goal.z) < 1, "The hero is stuck.")
  assert(math.abs(position.y - Ground.Height(position + Vector3.New(0, 1, 0))) < 0.05, "The hero has left the ground.")

  hero:SetRiding(true)
  Wait.Seconds(1)
  for _, name in ipairs({ "Front L Hoof", "Hind R Hoof" }) do
    local hoof = hero.Transform:FindByName(name).Position
    assert(math.abs(hoof.y - Ground.Height(hoof + Vector3.New(0, 1, 0)) - HoofHeight) < 0.05, "A hoof has left the slope.")
  end
  hero:SetRiding(false)
end

return Stop
