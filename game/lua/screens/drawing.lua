-- How the court is drawn: the ways that the render pipeline offers, to be compared.

local DepthView = require("screens.depthview")
local Widgets = require("ui.widgets")
local Window = require("ui.window")

-- The values of the pipeline's settings behind the buttons.
local Cascades = { 0, 1, 2 }       -- one, two, four
local FullSize, HalfSize = 100, 50 -- percent

local function indexOf(list, value)
  for i, item in ipairs(list) do
    if item == value then
      return i
    end
  end
end

return Window.New("Drawing", function(window)
  local asset = reflect("SrpEngine.SRPEngine").GetPipelineAsset()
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
  switch("Show the depth", DepthView.IsShown(), DepthView.Show)
end)
