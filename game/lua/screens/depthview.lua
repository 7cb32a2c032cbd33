-- Shows the main camera's depth texture in place of the scene. The switch is kept in the pipeline asset, which outlives a restart.

local Assets = require("lib.assets")

local DepthAuto, DepthCopied = 0, 2

local DepthView = {}

local overlay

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
  end
  -- The depth texture is the pipeline's; the built-in camera path shows the scene.
  overlay:SetActive(isShown and Engine.QualitySettings.RenderPipeline ~= nil)
end

-- The overlay is destroyed along with its scene; this brings it back, and follows a change of the camera path.
function DepthView.Restore()
  if DepthView.IsShown() then
    DepthView.Show(true)
  end
end

return DepthView
