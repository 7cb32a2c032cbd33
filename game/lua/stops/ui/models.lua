-- 3D models and effects inside a window.

local Texts = require("lib.texts")
local Widgets = require("ui.widgets")
local part = Widgets.Part

local Models = { Title = "Models", Icon = "hat" }

local Labels = {
  ["Title"] = "Models and effects",
  ["Turntable/Caption"] = "Drag to turn it",
  ["Layers/Caption"] = "Between two panels",
  ["Layers/Ribbon/Label"] = "In front",
  ["Furnace/Caption"] = "Inside a mask",
}

local function maskOf(...)
  local mask = 0
  for _, layer in ipairs({ ... }) do
    mask = bit.bor(mask, bit.lshift(1, layer))
  end
  return mask
end

-- The UI's camera draws what lies between the graphics, and the world's camera none of it.
local function divideLayers(visit)
  local embedded = maskOf(GameLayers.UI3D, GameLayers.UI3DEffect, GameLayers.UIEffect1)
  local hidden = bit.bor(embedded, maskOf(GameLayers.UIScene))
  local uiCamera, eye = Widgets.canvas.WorldCamera, Engine.Camera.Main
  visit:Set(uiCamera, "CullingMask", bit.bor(uiCamera.CullingMask, embedded))
  eye.CullingMask = bit.band(eye.CullingMask, bit.bnot(hidden))
end

function Models.Fill(visit, showcase)
  divideLayers(visit)
  for path, text in pairs(Labels) do
    Texts.Show(part(showcase, path, Engine.UI.Text), text)
  end

  local display = part(showcase, "Turntable/Display", UI3DDisplay)
  display:DisplayPerspectiveSimple(display.Transform:Find("Exhibit").GameObject, Vector3.New(0, 1.5, -3.3), Vector3.New(9, 0, 0))
  local ribbon = showcase:Find("Layers/Ribbon")
  local effect = part(showcase, "Furnace/Window/Effect", UIEffect)
  local fade = part(showcase, "Furnace/Window", Engine.CanvasGroup)

  local panel = visit.Panel
  panel:Slider("Turn", 0, 360, 0, function(degrees)
    display:ResetRotation()
    display:SetRotation(Vector3.New(0, degrees, 0))
  end)
  panel:Switch("Ribbon in front", true, function(on)
    ribbon.SiblingIndex = on and 2 or 1
    ribbon:GetComponent(UIOverrideOrder):ResetRootCanvas()
  end)
  panel:Switch("Mask the fire", true, function(on) effect:SetIsSupportMask(on) end)
  panel:Slider("Opacity", 0, 1, 1, function(alpha) fade.Alpha = alpha end)
end

return Models
