-- The court's ground for whoever walks on it: its navigation mesh and its logic grid.

local Assets = require("lib.assets")

-- As in navigation/court.groundgrid. A cell is a metre wide.
local OriginX, OriginZ, Width, Height = -15, -15, 30, 34

local Ground = {}

-- Loads both for the length of a visit and returns the grid.
function Ground.Load(visit)
  NavMeshFindWay.AddNavMeshData(Assets.Load("navigation", "court.navmesh", Engine.Navigation.NavMeshData))
  local grid = GridFindWay.New(Width, Height)
  grid:LoadData(Width, Height, Assets.Load("navigation", "court.groundgrid", Engine.TextAsset).Text)
  MoveableObject.SetGridFindWay(grid)
  MoveableObject.SetLogicMap(OriginX, OriginZ, 1, 1)
  visit:OnLeave(function()
    NavMeshFindWay.ClearAll()
    MoveableObject.SetGridFindWay(nil)
  end)
  return grid
end

-- The cell of the grid at a world position.
function Ground.Cell(position)
  return math.floor(position.x - OriginX), math.floor(position.z - OriginZ)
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
