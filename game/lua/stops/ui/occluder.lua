-- Keeps a quad in front of the world's camera, hidden by an opaque window. The depth test then saves shading what the window covers.

local Assets = require("lib.assets")
local Widgets = require("ui.widgets")

local Distance = 0.2  -- metres; just beyond the near plane
local Inset = 8       -- canvas units, which clears the window's round corners

local Occluder = {}

function Occluder.Follow(visit, window)
  local eye, uiCamera = Engine.Camera.Main, Widgets.canvas.WorldCamera
  local quad = Assets.Load("stops/ui", "occluder.prefab", Engine.GameObject):Instantiate(eye.Transform).Transform

  local function inFrontOfEye(x, y)
    local point = uiCamera:WorldToScreen(window:PointToWorld(Vector3.New(x, y, 0)))
    point.z = Distance
    return eye.Transform:PointToLocal(eye:ScreenToWorld(point))
  end

  -- The window is put where its slide begins only after this beat, so in its first frame the quad would show beside it.
  local wasOpen = false
  visit:EachFrame(function()
    local isOpen = window.GameObject.ActiveInHierarchy
    quad.GameObject:SetActive(isOpen and wasOpen)
    wasOpen = isOpen
    if isOpen then
      local rect = window.Rect
      local low = inFrontOfEye(rect.X + Inset, rect.Y + Inset)
      local high = inFrontOfEye(rect.X + rect.Width - Inset, rect.Y + rect.Height - Inset)
      quad.LocalPosition, quad.LocalScale = low, Vector3.New(high.x - low.x, high.y - low.y, 1)
    end
  end, LateUpdateBeat)
end

return Occluder
