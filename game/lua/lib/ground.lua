-- The ground of a stop, for whoever walks on it: the navigation mesh, and in the court also the logic grid.

local Assets = require("lib.assets")

-- As in navigation/court.groundgrid. A cell is a metre wide.
local OriginX, OriginZ, Width, Height = -27, -26, 54, 56

-- A longer step is taken in pieces, so that a slow frame leads nobody through a wall.
local LongestPiece = 0.3 -- metres
local ReturnRange = 4    -- metres off the mesh from which one comes back to it

local Ground = {}

local function loadGrid(visit)
  local grid = GridFindWay.New(Width, Height)
  grid:LoadData(Width, Height, Assets.Load("navigation", "court.groundgrid", Engine.TextAsset).Text)
  MoveableObject.SetGridFindWay(grid)
  MoveableObject.SetLogicMap(OriginX, OriginZ, 1, 1)
  visit:OnLeave(function() MoveableObject.SetGridFindWay(nil) end)
end

-- Loads the ground for the length of a visit. A scene's navigation mesh lies beside it and has its name; that of the court is apart.
-- Without a mesh one can walk everywhere.
function Ground.Load(visit)
  local bundle, scene = unpack(visit.Stop.Scene or { "navigation", "court" })
  local mesh = Assets.Load(bundle, scene .. ".navmesh", Engine.Navigation.NavMeshData)
  if mesh then
    NavMeshFindWay.AddNavMeshData(mesh)
  end
  visit:OnLeave(NavMeshFindWay.ClearAll)
  if not visit.Stop.Scene then
    loadGrid(visit)
  end
end

-- Where a step from one position by an offset ends. It slides along whatever is solid.
function Ground.Step(x, z, right, ahead)
  local pieces = math.ceil(math.sqrt(right ^ 2 + ahead ^ 2) / LongestPiece)
  for _ = 1, pieces do
    local _, nextX, nextZ = NavMeshFindWay.GetWalkablePosByXZ(x + right / pieces, z + ahead / pieces, ReturnRange, 0)
    x, z = nextX, nextZ
  end
  return x, z
end

-- How high the ground below a position is; 0 where it has no collider.
function Ground.Height(position)
  local isHit, hit = Engine.Physics.Raycast(position, Vector3.New(0, -1, 0), nil, math.huge, 2 ^ GameLayers.Walkable)
  return isHit and hit.Point.y or 0
end

-- The waypoints after the start on a path over the ground, as { x =, z = }; nil if there is no path. Ends near walkable
-- ground are moved onto it; the start may be further off, since a jump can end in the pond.
function Ground.Path(from, to)
  local _, startX, startZ = NavMeshFindWay.GetWalkablePosByXZ(from.x, from.z, 4, 0)
  local _, endX, endZ = NavMeshFindWay.GetWalkablePosByXZ(to.x, to.z, 2, 0)
  if not NavMeshFindWay.FindWay(startX, startZ, endX, endZ, 0) then
    return nil
  end
  local waypoints = {}
  for i = 1, NavMeshFindWay.GetPathLenth() - 1 do
    local x, z = NavMeshFindWay.GetPathPoint(i)
    waypoints[i] = { x = x, z = z }
  end
  return waypoints
end

return Ground
