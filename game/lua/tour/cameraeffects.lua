-- The effects of the ordinary court. The sun's flare is a few sprites and always on. Bloom, grading and smooth edges are full-screen
-- passes, which only the quality levels for a GPU can afford.

local Assets = require("lib.assets")
local Quality = require("lib.quality")

local CameraEffects = {}

function CameraEffects.Start(visit)
  local fullScreen = Assets.Load("props", "camera-effects.prefab", Engine.GameObject):Instantiate().Transform:Find("Full screen").GameObject
  -- Other volumes count only while the camera has one of its own.
  local volume = Engine.Camera.Main.GameObject:GetOrAddComponent(Engine.Volume)
  local settings = Quality.Pipeline().quality
  visit:Set(settings, "isHDR", false)
  visit:FollowQuality(function()
    local isOn = Quality.AtLeast(Quality.High)
    settings.isHDR, volume.Enabled = isOn, isOn
    fullScreen:SetActive(isOn)
  end)
end

return CameraEffects
