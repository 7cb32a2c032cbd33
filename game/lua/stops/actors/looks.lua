-- The panel's pages for the hero's appearance.

local Assets = require("lib.assets")

local FadeSeconds, DissolveSeconds = 0.5, 1.1

local Looks = {}

local function addPartChoice(panel, labels, names, change)
  local parts = {}
  for i, name in ipairs(names) do
    parts[i] = Assets.Load("figure", name .. ".prefab", Engine.GameObject):GetComponent(ActorRender)
  end
  panel:Choice(nil, labels, 1, function(number) change(parts[number]) end)
end

function Looks.AddEffects(panel, hero)
  local render, skin = hero.Model:GetComponent(ActorRender), hero.Model:GetComponent(ChangeSkin)
  local noise = Assets.Load("textures", "clouds.jpg", Engine.Texture)
  local ghosts, grey = hero.Model:GetComponent(CharacterGhost), nil

  -- Overlays and part swaps take the grey look away.
  local function restoreGrey()
    render:SetIsGray(false)
    render:SetIsGray(grey.IsOn)
  end

  panel:Page("Looks")
  grey = panel:Switch("Grey", false, function(on) render:SetIsGray(on) end)
  panel:Buttons({ "Dissolve", function()
    render:PlayDissolveEffect(noise, false)
    Wait.Seconds(DissolveSeconds)
    render:StopAllRenderEffects()
    restoreGrey()
  end }, { "Fade", function()
    render:PlayFadeEffect(false, FadeSeconds, function() render:PlayFadeEffect(true, FadeSeconds, restoreGrey) end)
    Wait.Seconds(2 * FadeSeconds)
  end })
  panel:Button("Dash with after-images", function()
    local position = hero.Transform.Position
    hero:GoTo({ x = position.x > 0 and position.x - 3 or position.x + 3, z = position.z })
    ghosts:ShowGhost(0, 9, 9, 0.1)
    Wait.Seconds(0.8)
  end)
  addPartChoice(panel, { "Robe", "Tunic" }, { "robe", "tunic" }, function(part)
    skin:ChangeBody(part)
    ghosts:SetSkinnedMeshRenderer(hero.Model:Find("Body"):GetComponent(Engine.SkinnedMeshRenderer))
    restoreGrey()
  end)
  addPartChoice(panel, { "Ponytail", "Straw hat" }, { "ponytail", "straw-hat" }, function(part)
    skin:ChangeHair(part)
    restoreGrey()
  end)
end

-- The sliders scale bones of the face, which no clip animates.
function Looks.AddFace(panel, hero, rig)
  local head = hero.Model:Find("Bip001/Bip001 Pelvis/Bip001 Spine/Bip001 Spine1/Bip001 Neck/Bip001 Head")
  local function addSlider(label, bones)
    panel:Slider(label, 0.6, 1.5, 1, function(scale)
      for _, bone in ipairs(bones) do
        head:Find(bone).LocalScale = Vector3.New(scale, scale, scale)
      end
    end)
  end

  panel:Page("Face")
  local distance, offset = rig.Distance, rig.TargetOffset
  panel:Switch("Close-up", false, function(on)
    rig.Distance, rig.TargetOffset = on and 1 or distance, on and Vector3.New(0, 1.5, 0) or offset
    rig:ChangeAngle(Vector2.New(6, hero.Transform.EulerAngles.y + 180))
  end)
  addSlider("Eyes", { "Face L Eye", "Face R Eye" })
  addSlider("Cheeks", { "Face L Cheek", "Face R Cheek" })
  addSlider("Nose", { "Face Nose" })
  addSlider("Chin", { "Face Chin" })
end

return Looks
