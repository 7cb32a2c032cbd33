-- How the court is drawn: the ways that the render pipeline offers, to be compared.

local Client = require("lib.client")
local DepthView = require("screens.depthview")
local Quality = require("lib.quality")
local Widgets = require("ui.widgets")
local Window = require("ui.window")

-- The values of the pipeline's settings behind the buttons.
local Cascades = { 0, 1, 2 }        -- one, two, four
local Resolutions = { 100, 70, 50 } -- percent
local FullSize, HalfSize = 100, 50

local function indexOf(list, value)
  for i, item in ipairs(list) do
    if item == value then
      return i
    end
  end
end

return Window.New("Drawing", function(window)
  local asset = Quality.Pipeline()
  local shadow, quality, prePass = asset.shadow, asset.quality, asset.optimizeSetting.preZSetting

  -- The pipeline's settings outlive a restart, so each switch goes back to where it was.
  local function switch(text, isOn, change)
    local toggle = Widgets.Switch(window, text, isOn, function(on)
      change(on)
      asset:MarkDirty()
    end)
    Client.OnStop(function() toggle.IsOn = isOn end)
  end

  -- A row of buttons for one field of the pipeline, which a quality level sets too.
  local function choice(text, labels, values, settings, field)
    Widgets.Note(window, text)
    local show = Widgets.Choice(window, labels, nil, function(i)
      settings[field] = values[i]
      asset:MarkDirty()
    end)
    Quality.Follow(function() show(indexOf(values, settings[field])) end)
  end

  Widgets.Note(window, "Quality")
  local showLevel = Widgets.Choice(window, Quality.Names, nil, function(i) Quality.Choose(i - 1) end)
  Quality.Follow(function(level) showLevel(level + 1) end)
  choice("Shadow cascades", { "1", "2", "4" }, Cascades, shadow, "shadowCascades")
  choice("Resolution", { "100%", "70%", "50%" }, Resolutions, quality, "mainCameraResolution")
  switch("Screen-space shadow", shadow.useScreenShadow, QualityConfig.SetEnableScreenShadow)
  switch("Transparent things at half size", quality.mainCameraTransparentResolution == HalfSize, function(on)
    quality.mainCameraTransparentResolution = on and HalfSize or FullSize
  end)
  switch("Depth pre-pass", prePass.usePreZ, function(on)
    prePass.usePreZ, prePass.onlyAlphaTest = on, false
  end)
  switch("Show the depth", DepthView.IsShown(), DepthView.Show)
end)
