-- How the court is drawn: the ways that the render pipeline offers, to be compared.

local Assets = require("lib.assets")
local Tour = require("tour")
local Widgets = require("ui.widgets")
local Window = require("ui.window")

-- The values of the pipeline's settings behind the buttons.
local Cascades = { 0, 1, 2 }       -- one, two, four
local FullSize, HalfSize = 100, 50 -- percent
local DepthAuto, DepthCopied = 0, 2

local function indexOf(list, value)
  for i, item in ipairs(list) do
    if item == value then
      return i
    end
  end
end

local function pipelineAsset()
  return reflect("SrpEngine.SRPEngine").GetPipelineAsset()
end

local depthView

-- The setting outlives scenes and restarts, the view doesn't: it follows the setting.
local function updateDepthView()
  local isOn = pipelineAsset().depthmap == DepthCopied
  if isOn and is_null(depthView) then
    depthView = Assets.Now("props", "props/depth-view.prefab"):Instantiate(Engine.Camera.Main.Transform)
  end
  if not is_null(depthView) then
    depthView:SetActive(isOn)
  end
end

Tour.OnArrival(function(visit)
  if visit.Name == "court" then
    updateDepthView()
  end
end)

return Window.New("Drawing", function(window)
  local asset = pipelineAsset()
  local shadow, quality, prePass = asset.shadow, asset.quality, asset.optimizeSetting.preZSetting

  local function switch(text, isOn, change)
    Widgets.Switch(window, text, isOn, function(on)
      change(on)
      asset:MarkDirty()
    end)
  end

  Widgets.Note(window, "Shadow cascades")
  Widgets.Choice(window, { "1", "2", "4" }, indexOf(Cascades, shadow.shadowCascades), function(i)
    shadow.shadowCascades = Cascades[i]
    asset:MarkDirty()
  end)
  switch("Screen-space shadow", shadow.useScreenShadow, function(on) shadow.useScreenShadow = on end)
  switch("Half resolution", quality.mainCameraResolution == HalfSize, function(on)
    quality.mainCameraResolution = on and HalfSize or FullSize
  end)
  switch("Transparent things at half size", quality.mainCameraTransparentResolution == HalfSize, function(on)
    quality.mainCameraTransparentResolution = on and HalfSize or FullSize
  end)
  switch("Depth pre-pass", prePass.usePreZ, function(on)
    prePass.usePreZ, prePass.onlyAlphaTest = on, false
  end)
  switch("Show the depth", asset.depthmap == DepthCopied, function(on)
    asset.depthmap = on and DepthCopied or DepthAuto
    updateDepthView()
  end)
end)
