-- The panel's page for volumetric fog, the fog area on the path, and the pond that reflects and can be dived into.

local Assets = require("lib.assets")
local Maths = require("lib.maths")

-- Position, pitch and yaw.
local Views = {
  bank = { Vector3.New(8.9, 1.35, 0.1), 9, -36 },
  dived = { Vector3.New(3.4, -0.85, 3.6), 6, 100 },
  mist = { Vector3.New(0.2, 1.75, -4), -2, 0 },
}
local AbovePond = Vector3.New(3.8, 2, 3.4)
local GlideSeconds = 0.8

local DefaultAndReflection = 3   -- rendering layers

local AirAndWater = {}

local function showInMirror(object)
  for _, renderer in iter(object:GetComponentsInChildren(Engine.Renderer)) do
    renderer.RenderingLayerMask = DefaultAndReflection
  end
end

local function addScenery(weatherRoot)
  for _, path in ipairs({ "Land", "Garden/pond" }) do
    Engine.GameObject.Find(path):SetActive(false)
  end
  for _, name in ipairs({ "Gate", "Walls", "Garden", "Lanterns" }) do
    showInMirror(Engine.GameObject.Find(name))
  end
  showInMirror(weatherRoot:Find("Hazy hills"))

  -- The fog area notices the camera by its collider.
  Engine.Camera.Main.GameObject:AddComponent(reflect("Engine.SphereCollider")).Radius = 0.2

  local root = Assets.Load("stops/weather", "air-and-water.prefab", Engine.GameObject):Instantiate().Transform
  root:Find("Pond"):GetComponent(Engine.Renderer).RenderingLayerMask = DefaultAndReflection
  return root
end

-- Returns a function that moves the camera to a view, in a curve towards a point if one is given. A later glide ends the earlier one.
local function newGlider(eye, setView)
  local latest
  return function(view, seconds, via)
    local from, angles, elapsed, this = eye.Position, eye.EulerAngles, 0, {}
    local pitch = Maths.DeltaAngle(0, angles.x)
    latest, via = this, via or Vector3.Lerp(from, view[1], 0.5)
    while elapsed < 1 and latest == this do
      elapsed = math.min(elapsed + Time.DeltaTime / seconds, 1)
      local eased = elapsed * elapsed * (3 - 2 * elapsed)
      local position = Vector3.Lerp(Vector3.Lerp(from, via, eased), Vector3.Lerp(via, view[1], eased), eased)
      setView(position, pitch + (view[2] - pitch) * eased, angles.y + Maths.DeltaAngle(angles.y, view[3]) * eased)
      Wait.Frame()
    end
    return latest == this
  end
end

function AirAndWater.AddPage(visit, weatherRoot, setView)
  local root = addScenery(weatherRoot)
  local eye = Engine.Camera.Main.Transform
  local glide = newGlider(eye, setView)
  local isHeld = false

  local function go(view, seconds)
    local isDive = view == Views.dived
    local crossesSurface = isDive or eye.Position.y < 0
    isHeld = false
    root:Find("Pond/Spring").GameObject:SetActive(isDive)
    weatherRoot:Find("Rain").GameObject:SetActive(not isDive)
    if glide(view, seconds or GlideSeconds, crossesSurface and AbovePond or nil) then
      isHeld = isDive
    end
  end

  -- A diver can look around, but walking would lead through the pond's wall.
  visit:EachFrame(function()
    if isHeld then
      eye.Position = Views.dived[1]
    end
  end, LateUpdateBeat)

  local panel = visit.Panel
  panel:Page("Fog, pond")
  panel:Switch("Volumetric fog", false, function(on) weatherRoot:Find("Volumetric fog").GameObject:SetActive(on) end)
  panel:Switch("Pond reflection", true, function(on) root:Find("Pond/Near").GameObject:SetActive(on) end)
  panel:Button("Into the fog area", function() go(Views.mist) end)
  panel:Buttons({ "Dive", function() go(Views.dived) end }, { "To the bank", function() go(Views.bank) end })
  panel:Note("Ground fog rises while you are on the middle of the path.")

  -- For the benchmarks, which must not measure the way there.
  function AirAndWater.GoTo(name) go(Views[name], Time.DeltaTime) end
  visit:OnLeave(function() AirAndWater.GoTo = nil end)
end

return AirAndWater
