-- The small light before the wanderer's face. It would show as a spot on whatever she stands close to, so it fades there.

local Maths = require("lib.maths")

local Ahead, Range = 0.6, 0.95 -- metres, as in figure/wanderer.prefab
local FadeRate = 12             -- per second; beside a pillar the light would otherwise go out and on within a few frames
local Solid = bit.bor(bit.lshift(1, GameLayers.BigBuilding), bit.lshift(1, GameLayers.SmallBuilding))

local FaceLight = {}

local function room(from, direction, reach)
  return Engine.Physics.FreeDistance(from, direction * reach, reach, Solid)
end

-- Returns a function to call in each frame.
function FaceLight.Follow(model)
  local light = model:Find("Face light"):GetComponent(Engine.Light)
  local intensity = light.Intensity
  return function()
    local position, ahead, right = light.Transform.Position, model.Forward, model.Right
    local before = room(position - ahead * Ahead, ahead, Ahead + Range) - Ahead
    local beside = math.min(room(position, right, Range), room(position, -right, Range))
    local wanted = intensity * Maths.Clamp(math.min(before, beside) / Range, 0, 1) ^ 3
    light.Intensity = wanted + (light.Intensity - wanted) * math.exp(-FadeRate * Time.UnscaledDeltaTime)
  end
end

return FaceLight
