-- The client runs this file once all scripts can be found.

local Assets = require("lib.assets")

local function showFrames()
  local holder = Engine.GameObject.New("Frames", Engine.RectTransform)
  holder.Transform:SetParent(Engine.GameObject.Find("GameRoot/UILayer").Transform, false)
  local rect = holder.Transform
  rect.AnchorMin, rect.AnchorMax, rect.Pivot = Vector2.New(0, 1), Vector2.New(0, 1), Vector2.New(0, 1)
  rect.AnchoredPosition, rect.SizeDelta = Vector2.New(24, -20), Vector2.New(300, 30)
  holder.Layer = 5
  local text = holder:AddComponent(Engine.UI.Text)
  text.FontSize, text.Color = 16, Color.New(1, 0.91, 0.77, 0.8)
  UpdateBeat:Add(function()
    text.text = Engine.Time.FrameCount .. " frames"
  end)
end

Wait.Run(function()
  if Assets.Start() and Assets.Scene("scenes", "court") then
    Engine.Camera.Main.CullingMask = 0xffffffdf -- all but the UI
    Engine.GameObject.Find("Loading"):GetComponent(Engine.Canvas).Enabled = false
    showFrames()
  end
end)
