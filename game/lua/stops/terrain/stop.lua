-- The hills outside the gate: a height-field terrain with grass, drawn by the GPU-driven or the CPU renderers.

local Hiker = require("stops.terrain.hiker")

local Stop = { Title = "Hills", Scene = { "stops/terrain", "hills" } }

local hiker

function Stop.Enter(visit)
  hiker = Hiker.New(visit, Engine.GameObject.Find("Hiker"))
  visit:OnLeave(function() hiker = nil end)

  -- The CPU renderer builds the ground's collider when it first draws.
  Wait.Frame()
  hiker:Place(-2, 17)

  local panel, paths = visit.Panel, reflect("SrpEngine.Terrain.TerrainPaths")
  local function pathSwitch(label, property)
    visit:Set(paths, property, paths[property])
    panel:Switch(label, paths[property], function(on) paths[property] = on end)
  end
  pathSwitch("Ground on the GPU", "IsGroundGpuDriven")
  pathSwitch("Grass on the GPU", "AreDetailsGpuDriven")
  panel:Note("W A S D walks, Shift runs. Drag to look around.")
end

-- Runs off the path, into the grass.
function Stop.Play()
  hiker:WalkTo(5, 22, 12)
  Wait.Seconds(0.8)
  local position = hiker.Transform.Position
  assert(position.x > 2, "The hiker is stuck.")
  assert(math.abs(position.y - hiker:GroundAt(position.x, position.z)) < 0.05, "The hiker has left the ground.")
end

return Stop
