-- The character window: the wanderer in a render texture, her mount between two panels, and an effect inside a mask.

local Assets = require("lib.assets")
local View = require("stops.ui.view")
local Widgets = require("ui.widgets")

local Outfits = {
  { label = "Robe", body = "robe", hair = "ponytail", power = 3160 },
  { label = "Tunic", body = "tunic", hair = "straw-hat", power = 3425 },
}
local GallopSpeed = 6                  -- metres a second, for the animator
local MountLight = 70000               -- the intensity if a canvas unit were a metre
local CardSpeed, CardReach = 150, 270  -- canvas units a second, and from the card's middle to where the deer is out of sight

local Character = { Title = "Hero", Icon = "hat" }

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
  local uiCamera, eye = Widgets.canvas.WorldCamera, Engine.Camera.Main
  visit:Set(uiCamera, "CullingMask", bit.bor(uiCamera.CullingMask, embedded))
  eye.CullingMask = bit.band(eye.CullingMask, bit.bnot(bit.bor(embedded, maskOf(GameLayers.UI3DTerrain))))
end

-- Lights and shadows work in metres, and how many of those a canvas unit is changes with the shape of the screen.
local function followCanvasScale(visit, f)
  local scale
  local function check()
    local current = Widgets.canvas.Transform.LossyScale.x
    if current ~= scale then
      scale = current
      f(scale)
    end
  end
  check()
  visit:EachFrame(check)
end

local function showWanderer(visit, view)
  local display, wanderer = view:Find("Display", UI3DDisplay), view:Find("Wanderer")
  followCanvasScale(visit, function()
    display:DisplayPerspective(wanderer.GameObject, Vector3.New(0, 1.6, -4.6), Vector3.New(10.5, 0, 0), 30, 1, 10)
    display.DisplayCamera.CullingMask = maskOf(GameLayers.UI3D, GameLayers.UI3DTerrain)
  end)
  view:Find("Shadow", UI3DShadow):SetTarget(wanderer)
  view:On("Strike", function() wanderer:GetComponent(Engine.Animator):SetTrigger("attack") end)

  local skin = wanderer:GetComponent(ChangeSkin)
  local function partOf(name)
    return Assets.Now("figure", name .. ".prefab"):GetComponent(ActorRender)
  end
  local function showValues(number)
    view:Set({ outfit = number, power = Outfits[number].power })
  end
  showValues(1)
  Widgets.Choice(view:Find("Outfits"), { Outfits[1].label, Outfits[2].label }, 1, function(number)
    skin:ChangeBody(partOf(Outfits[number].body))
    skin:ChangeHair(partOf(Outfits[number].hair))
    showValues(number)
  end)
end

-- The deer leaves the card on the right and comes back on the left. Told to stop, it runs on to the middle.
local function nextPosition(x, isGalloping)
  local ahead = x + CardSpeed * Time.DeltaTime
  if not isGalloping and x <= 0 and ahead >= 0 then
    return 0
  end
  return ahead > CardReach and -CardReach or ahead
end

local function showMount(visit, view)
  local model, ribbon, controls = view:Find("Mount", UI3DModel), view:Find("Ribbon"), view:Find("MountControls")
  local animator, x = model.Transform:Find("Deer"):GetComponent(Engine.Animator), 0
  model:SetIsSupportClip(true)
  followCanvasScale(visit, function(scale) view:Find("Light", Engine.Light).Intensity = MountLight * scale * scale end)
  local gallop = Widgets.Switch(controls, "Gallop", false, function() end)
  visit:EachFrame(function()
    if model.GameObject.ActiveInHierarchy then
      x = nextPosition(x, gallop.IsOn)
      model.Transform.AnchoredPosition = Vector2.New(x, model.Transform.AnchoredPosition.y)
      animator:SetFloat("speed", x ~= 0 and GallopSpeed or 0)
    end
  end)
  Widgets.Switch(controls, "Ribbon in front", true, function(on)
    ribbon.SiblingIndex = on and ribbon.Parent.ChildCount - 1 or model.Transform.SiblingIndex
    ribbon:GetComponent(UIOverrideOrder):ResetRootCanvas()
  end)
end

local function showFlame(view)
  local controls = view:Find("FlameControls")
  Widgets.Switch(controls, "Mask the fire", true, function(on) view:Find("Flame", UIEffect):SetIsSupportMask(on) end)
  Widgets.Slider(controls, "Opacity", 0, 1, 1, function(alpha) view:Find("Flame", Engine.CanvasGroup).Alpha = alpha end)
end

function Character.Fill(visit, sheet)
  local view = View.New(visit, sheet)
  visit.Player:Follow(function() view:Set({ name = visit.Player:Name() }) end)
  divideLayers(visit)
  showWanderer(visit, view)
  showMount(visit, view)
  showFlame(view)
end

function Character.Play(visit, sheet)
  local view = View.New(visit, sheet)
  local drag = Engine.EventSystems.PointerEventData.New()
  local before = view:Find("Wanderer").EulerAngles.y
  drag.Delta = Vector2.New(40, 0)
  view:Find("Display", UI3DDisplay):OnDrag(drag)
  assert(math.abs(view:Find("Wanderer").EulerAngles.y - before) > 1, "a drag turns the wanderer")

  for _, button in iter(view:Find("Outfits"):GetComponentsInChildren(Engine.UI.Button, false)) do
    button.Click:Invoke()
    Wait.Frame()
  end
  assert(view:Get("outfit") == #Outfits)
  view:Click("Strike")
  for _, switch in iter(sheet:GetComponentsInChildren(Engine.UI.Toggle, false)) do
    for _ = 1, 2 do
      switch.IsOn = not switch.IsOn
      Wait.Seconds(0.1)
    end
  end
  sheet:GetComponentInChildren(Engine.UI.Slider).Value = 0.5
  Wait.Frame()
end

return Character
