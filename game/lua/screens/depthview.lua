-- Shows the main camera's depth texture in place of the scene. The switch is kept in the pipeline asset, which outlives a restart.

local Assets = require("lib.assets")

local DepthAuto, DepthCopied = 0, 2

local DepthView = {}

local overlay, ownMode

local function pipelineAsset()
  return require("lib.quality").Pipeline()
end

function DepthView.IsShown()
  return pipelineAsset().depthmap == DepthCopied
end

function DepthView.Show(isShown)
  pipelineAsset().depthmap = isShown and DepthCopied or DepthAuto
  if is_null(overlay) then
    overlay = Assets.Now("props", "props/depth-view.prefab"):Instantiate(Engine.Camera.Main.Transform)
    ownMode = Engine.Camera.Main.DepthTextureMode
  end
  overlay:SetActive(isShown)
  -- The built-in camera path asks the camera, not the pipeline asset.
  Engine.Camera.Main.DepthTextureMode = isShown and Engine.DepthTextureMode.Depth or ownMode
end

-- The overlay is destroyed along with its scene; this brings it back.
function DepthView.Restore()
  if DepthView.IsShown() then
    DepthView.Show(true)
  end
end

return DepthView
