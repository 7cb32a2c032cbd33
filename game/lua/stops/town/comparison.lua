-- Culling must not change the image: draws the same views with it off and on, and counts the pixels that differ.

local Texts = require("lib.texts")
local Widgets = require("ui.widgets")

-- Frames until a result has been computed, read back and applied, and its meshes are loaded.
local SettlingFrames = 8
local PixelStep = 3

-- Rows that are compared in one frame; each takes about a millisecond.
local RowsPerFrame = 8

local Tolerance = 0.04

-- The fraction of the height below which the progress is shown.
local UncoveredFrom = 0.08

local Comparison = {}

local function capture(visit)
  for _ = 1, SettlingFrames do
    Wait.Frame()
  end
  local image
  UtilHost.Screenshot(function(texture) image = visit:Own(texture) end, 1, false)
  while not image do
    Wait.Frame()
  end
  return image
end

local function countDifferences(first, second)
  local count, rows = 0, 0
  for y = math.floor(first.Height * UncoveredFrom), first.Height - 1, PixelStep do
    rows = rows + 1
    if rows % RowsPerFrame == 0 then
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

-- A line that stays visible while the other widgets are hidden.
local function addProgress(visit)
  local text, badge = Widgets.Badge(Vector2.New(0.5, 0), Vector2.New(0, 16))
  badge:AddComponent(Engine.CanvasGroup).IgnoreParentGroups = true
  return text, visit:Own(badge)
end

-- Calls the function of each view, which shows it, and setCulling(on). Returns the number of sampled pixels that differ in all of them;
-- nil if the player has stopped it.
function Comparison.Run(visit, views, setCulling)
  local count
  local progress, badge = addProgress(visit)
  local timeScale = Engine.Time.Scale
  visit:Set(Engine.Time, "Scale", 0)
  Widgets.SetVisible(false)
  visit:OnLeave(function() Widgets.SetVisible(true) end)
  local comparing = visit:Run(function()
    local sum = 0
    for i, show in ipairs(views) do
      Texts.Show(progress, "View {0} of {1} · click to stop", i, #views)
      show()
      setCulling(false)
      local reference = capture(visit)
      setCulling(true)
      sum = sum + countDifferences(reference, capture(visit))
    end
    count = sum
  end)
  while not (count or Engine.Input.ButtonWentDown(Engine.PointerButton.Left)) do
    Wait.Frame()
  end
  Wait.Stop(comparing)
  Engine.EngineObject.Destroy(badge)
  Engine.Time.Scale = timeScale
  Widgets.SetVisible(true)
  return count
end

return Comparison
