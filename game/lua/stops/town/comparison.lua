-- Culling must not change the image: draws the same views with it off and on, and counts the pixels that differ.

local Widgets = require("ui.widgets")

-- Frames until a result has been computed, read back and applied, and its meshes are loaded.
local SettlingFrames = 8
local PixelStep = 3

-- Rows of pixels that are compared in one frame.
local RowsPerFrame = 60

local Tolerance = 0.04

local Comparison = {}

local function capture()
  for _ = 1, SettlingFrames do
    Wait.Frame()
  end
  local image
  UtilHost.Screenshot(function(texture) image = texture end, 1, false)
  while not image do
    Wait.Frame()
  end
  return image
end

local function countDifferences(first, second)
  local count = 0
  for y = 0, first.Height - 1, PixelStep do
    if y % RowsPerFrame == 0 then
      Wait.Frame()
    end
    for x = 0, first.Width - 1, PixelStep do
      local a, b = first:GetPixel(x, y), second:GetPixel(x, y)
      if math.abs(a.r - b.r) + math.abs(a.g - b.g) + math.abs(a.b - b.b) > Tolerance then
        count = count + 1
      end
    end
  end
  Engine.EngineObject.Destroy(first)
  Engine.EngineObject.Destroy(second)
  return count
end

-- Calls show(view) and setCulling(on) for each view, and returns the number of sampled pixels that differ in all of them.
function Comparison.Run(visit, views, show, setCulling)
  local timeScale = Engine.Time.Scale
  visit:Set(Engine.Time, "Scale", 0)
  Widgets.SetVisible(false)
  visit:OnLeave(function() Widgets.SetVisible(true) end)
  local count = 0
  for _, view in ipairs(views) do
    show(view)
    setCulling(false)
    local reference = capture()
    setCulling(true)
    count = count + countDifferences(reference, capture())
  end
  Engine.Time.Scale = timeScale
  Widgets.SetVisible(true)
  return count
end

return Comparison
