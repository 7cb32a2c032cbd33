-- What is heard around the player: the water and the fires of a stop's scene.

local Sounds = require("lib.sounds")

-- Objects by their parents and names, and their sounds.
local Sources = { { "Garden", "pond", "water" }, { "Town/Effect", "brazier", "fire" } }

local function positionsOf(parent, name)
  local positions, group = {}, Engine.GameObject.Find(parent)
  for i = 0, group and group.Transform.ChildCount - 1 or -1 do
    local child = group.Transform:GetChild(i)
    if child.Name == name then
      positions[#positions + 1] = child.Position
    end
  end
  return positions
end

-- Of many fires one hears the nearest.
local function nearest(positions, ear)
  local result, least = nil, math.huge
  for _, position in ipairs(positions) do
    local distance = (position.x - ear.x) ^ 2 + (position.z - ear.z) ^ 2
    if distance < least then
      result, least = position, distance
    end
  end
  return result
end

local function begin(visit, sound, positions)
  local source = Sounds.Begin("sounds", sound .. ".asset", positions[1])
  visit:OnLeave(function() source:Stop() end)
  visit:EachFrame(function() source:SetPosition(nearest(positions, Engine.Camera.Main.Transform.Position)) end)
end

local Soundscape = {}

function Soundscape.Start(visit)
  Engine.Camera.Main.GameObject:GetOrAddComponent(Engine.AudioListener)
  for _, source in ipairs(Sources) do
    local positions = positionsOf(source[1], source[2])
    if #positions > 0 then
      visit:Run(function()
        -- The sounds load in the background once the stop can be seen.
        Wait.Frame()
        begin(visit, source[3], positions)
      end)
    end
  end
end

return Soundscape
