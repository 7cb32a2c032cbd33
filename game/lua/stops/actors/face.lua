-- The panel's page for the hero's face. PinchFace hands bone offsets to the face shader, which also plays the blinking clip.

local AnimData = require("SrpEngine.PinchFace.AnimData")
local Assets = require("lib.assets")
local BonesInfCount = require("SrpEngine.PinchFace.BonesInfCount")
local PinchFace = require("SrpEngine.PinchFace.PinchFace")

local FacePath = "Bip001/Bip001 Pelvis/Bip001 Spine/Bip001 Spine1/Bip001 Neck/Bip001 Head/Face"
local PaleLips, RedLips = Color.New(0.85, 0.55, 0.48, 1), Color.New(0.62, 0.05, 0.12, 1)

-- Each feature moves and grows its bones, whose indices are those of face-animation.asset. The values hold for a slider at 1.
local Features = {
  { label = "Eyes", grow = 0.3, bones = { [1] = Vector3.New(0, 0, 0), [2] = Vector3.New(0, 0, 0) } },
  { label = "Cheeks", grow = 0, bones = { [3] = Vector3.New(-0.014, -0.004, 0.006), [4] = Vector3.New(0.014, -0.004, 0.006) } },
  { label = "Nose", grow = 0.2, bones = { [5] = Vector3.New(0, -0.003, 0.011) } },
  { label = "Chin", grow = 0, bones = { [6] = Vector3.New(0, -0.016, 0.008) } },
}

local Face = {}

-- The function restores the hero's looks after the face's material instance was dropped.
function Face.AddPage(visit, hero, restoreLooks)
  local renderer = hero.Model:Find(FacePath):GetComponent(Engine.SkinnedMeshRenderer)
  local bones, materials = renderer.Bones, MaterialMgr.Instance

  -- PinchFace writes into its material, so this hero gets one of its own. The eyes are painted on the face.
  local material = visit:Own(Engine.Material.New(renderer.SharedMaterial))
  local face = PinchFace.New(Assets.Load("figure", "face-animation.asset", AnimData), renderer, material, material, BonesInfCount.Four, "idle")
  hero.Model:GetComponent(ActorRender):UpdateRender(renderer, material, material)

  -- Looks draw with a copy of the material, which has to be made anew.
  local function show()
    face:Update()
    materials:SetSharedMaterials(renderer, { material })
    restoreLooks()
  end

  local function shape(feature, amount)
    local grow = feature.grow * amount
    for index, offset in pairs(feature.bones) do
      -- Offsets scale about the origin of the mesh; the shift makes that the bone.
      face:SetBone(index, offset * amount - bones[index].LocalPosition * grow, Vector3.New(0, 0, 0), Vector3.New(grow, grow, grow))
    end
    show()
  end

  local function paintLips(amount)
    face:SetLipsColor(Color.Lerp(PaleLips, RedLips, amount))
    show()
  end

  local panel = visit.Panel
  panel:Page("Face")
  panel:Switch("Close-up", false, function(on) visit.Camera:SetCloseUp(on) end)
  for _, feature in ipairs(Features) do
    panel:Slider(feature.label, -1, 1, 0, function(amount) shape(feature, amount) end)
  end
  paintLips(panel:Slider("Lips", 0, 1, 0.4, paintLips).Value)
end

return Face
