-- The panel's page for the hero's overlays and parts.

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

-- Returns a function that shows the grey look again, if it is on, after the materials were replaced.
function Looks.AddPage(panel, hero)
  local render, skin = hero.Model:GetComponent(ActorRender), hero.Model:GetComponent(ChangeSkin)
  local noise = Assets.Load("textures", "clouds.jpg", Engine.Texture)
  local ghosts, parts = hero.Model:GetComponents(CharacterGhost), hero.Model:GetComponentsInChildren(Engine.SkinnedMeshRenderer, true)
  local grey

  -- Overlays and part swaps take the grey look away.
  local function restoreGrey()
    render:SetIsGray(false)
    render:SetIsGray(grey.IsOn)
  end

  -- Each part has its ghosts. All take new poses, so that head and body fit together.
  local function renewGhosts()
    for i, part in iter(parts) do
      ghosts[i]:SetSkinnedMeshRenderer(part)
    end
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
    for _, ghost in iter(ghosts) do
      ghost:ShowGhost(hero.IsRiding and 1 or hero.IsFlying and 2 or 0, 9, 9, 0.1) -- each type keeps the poses of its first show
    end
    Wait.Seconds(0.8)
  end)
  addPartChoice(panel, { "Robe", "Tunic" }, { "robe", "tunic" }, function(part)
    skin:ChangeBody(part)
    renewGhosts()
    restoreGrey()
  end)
  addPartChoice(panel, { "Ponytail", "Straw hat" }, { "ponytail", "straw-hat" }, function(part)
    skin:ChangeHair(part)
    renewGhosts()
    restoreGrey()
  end)
  return restoreGrey
end

return Looks
