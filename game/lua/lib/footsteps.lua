-- Footsteps that sound like what they fall on.

local Sounds = require("lib.sounds")

-- Ground that isn't stone, by the names of its objects.
local Surfaces = { Hills = "step-grass", Meadow = "step-grass", ["moss-bed"] = "step-grass" }

local Footsteps = {}

-- Plays a step on the ground below a position.
function Footsteps.Play(position)
  local start, down = position + Vector3.New(0, 0.5, 0), Vector3.New(0, -1, 0)
  local isHit, hit = Engine.Physics.Raycast(start, down, nil, 3, 2 ^ GameLayers.Walkable)
  Sounds.Play(isHit and Surfaces[hit.Collider.Name] or "step-stone")
end

-- Plays the steps of a figure whose animator tells of them.
function Footsteps.Follow(transform, animator)
  for _, foot in ipairs({ "left", "right" }) do
    animator:ListenEvent(foot, function() Footsteps.Play(transform.Position) end)
  end
end

return Footsteps
