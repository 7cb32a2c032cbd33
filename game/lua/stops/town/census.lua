-- Counts the town's models that are drawn, by their level of detail, and tints them by it on request.

local Tints = { Color.New(0.3, 1, 0.3), Color.New(1, 0.9, 0.1), Color.New(1, 0.2, 0.2) }

local Census = {}
Census.__index = Census

function Census.New(root)
  local census = setmetatable({ models = {}, blocks = {} }, Census)
  for i = 0, root.ChildCount - 1 do
    local child = root:GetChild(i)
    if child.Name ~= "town-ground" then
      table.insert(census.models, { renderer = child:GetComponent(Engine.Renderer), filter = child:GetComponent(Engine.MeshFilter) })
    end
  end
  for i, tint in ipairs(Tints) do
    census.blocks[i] = Engine.PropertyBlock.New()
    census.blocks[i]:SetColor("_MainColor", tint)
  end
  return census
end

-- Returns how many models were drawn at each level, from 1 for the full meshes.
function Census:Take(tints)
  local counts = { 0, 0, 0 }
  for _, model in ipairs(self.models) do
    -- The packer ends the names of reduced meshes with their level.
    local level = (tonumber(model.filter.SharedMesh.Name:match("LOD(%d)$")) or 0) + 1
    if model.renderer.IsVisible then
      counts[level] = counts[level] + 1
    end
    local block = tints and self.blocks[level] or nil
    if block ~= model.block then
      model.block = block
      model.renderer:SetPropertyBlock(block)
    end
  end
  return counts
end

return Census
