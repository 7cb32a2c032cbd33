-- The effects of the stop, page by page. Each has a label and a function that switches it, given the stop's prefab. Those marked "on"
-- start so; "view" names the viewpoint that an effect needs.

-- An effect that is an object of the prefab.
local function object(path)
  return function(root, on) root:Find(path).GameObject:SetActive(on) end
end

local function camera(root, class)
  return root:Find("Night camera"):GetComponent(class)
end

-- An effect of the layer stack, by its getter on the profile.
local function layer(getter)
  return function(root, on)
    local profile = camera(root, QZPostProcessing.QZPostProcessVolume).profile
    profile[getter](profile).active = on
  end
end

-- An image effect, or one stage of it.
local function filter(class, property)
  return function(root, on) camera(root, class)[property] = on end
end

return {
  {
    title = "Image", path = "Pipeline",
    { "Bloom", object("Pipeline/Bloom"), on = true },
    { "Warm grading", object("Pipeline/Warm grading"), on = true },
    { "Depth of field", object("Pipeline/Depth of field") },
    { "Ambient occlusion", object("Pipeline/Ambient occlusion") },
    { "Smooth edges", object("Pipeline/TAA") },
  },
  {
    title = "Lens", path = "Pipeline",
    { "Radial blur", object("Pipeline/Radial blur") },
    { "Motion blur", object("Pipeline/Motion blur") },
    { "Wave", object("Pipeline/Wave") },
    { "Lens flare", object("Pipeline/Lens flare") },
    { "Heat haze", object("Pipeline/Heat haze") },
  },
  {
    title = "World", path = "Pipeline",
    { "Pond reflection", object("Pipeline/Pond reflection"), on = true, view = "By the pond" },
    { "Polished floor", object("Pipeline/Polished floor"), view = "On the path" },
    { "Projected shadow", object("Pipeline/Projected shadow"), view = "On the path" },
    { "Height fog", object("Pipeline/Height fog") },
    { "Ground mist", object("Pipeline/Ground mist") },
    { "Gradient ring", object("Pipeline/Gradient ring") },
  },
  {
    title = "Layers", path = "Built-in",
    { "Bloom", layer("GetQZBloom"), on = true },
    { "Warm grading", layer("GetClorGrading"), on = true },
    { "Depth of field", layer("GetDepthOfField") },
    { "Wave", layer("GetWaveSetting") },
  },
  {
    title = "Filters", path = "Built-in",
    { "Bloom", filter(PostEffects, "EnableBloom") },
    { "Colour curves", filter(PostEffects, "EnableColorCurve") },
    { "Faded colours", filter(PostEffects, "EnableSaturation") },
    { "Vignette", filter(PostEffects, "EnableVignette") },
    { "Rippling blur", filter(PostEffects, "EnableBlur") },
    { "Motion blur", filter(PostEffects, "EnableMotionBlur") },
    { "Gaussian blur", filter(GaussianBlur, "Enabled") },
    { "Colour fringes", filter(MobilePostProcessing, "Enabled") },
  },
  {
    title = "Mirrors", path = "Built-in",
    { "Pond reflection", object("Built-in/Pond reflection"), on = true, view = "By the pond" },
    { "Polished floor", object("Built-in/Polished floor"), view = "On the path" },
  },
}
