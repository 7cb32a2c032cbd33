-- The small light before the wanderer's face. It would show as a spot on whatever she stands close to, so it fades there.

local Maths = require("lib.maths")

local Ahead, Range = 0.6, 0.95 -- metres, as in figure/wanderer.prefab
local Solid = bit.bor(bit.lshift(1, GameLayers.BigBuilding), bit.lshift(1, GameLayers.SmallBuilding))

local FaceLight = {}

-- Returns a function to call in each frame.
function FaceLight.Follow(model)
  local light = model:Find("Face light"):GetComponent(Engine.Light)
  local intensity = light.Intensity
  return function()
    local reach = Ahead + Range
    local face = light.Transform.Position - model.Forward * Ahead
    local room = Engine.Physics.FreeDistance(face, model.Forward * reach, reach, Solid) - Ahead
    light.Intensity = intensity * Maths.Clamp(room / Range, 0, 1) ^ 3
  end
end

return FaceLight
