-- A town that stays within its frame budget through mesh LOD, visibility cells, Hi-Z, parked objects, instancing and clusters.

local Census = require("stops.town.census")
local Comparison = require("stops.town.comparison")
local Hud = require("screens.hud")
local Quality = require("lib.quality")
local Texts = require("lib.texts")
local Walker = require("tour.walker")

local Stop = { Title = "Town", Scene = { "stops/town", "town" } }

local Off, Cpu, Gpu = 1, 2, 3
local CastsShadows, ShadowsOnly = 1, 3
local CensusInterval = 10 -- frames

-- By quality level: above 1 the finer meshes last longer.
local DetailFactors = { [Quality.Ultra] = 2.5, [Quality.High] = 1.5, [Quality.Medium] = 1, [Quality.Low] = 0.7 }

-- Position, then pitch and yaw. The comparison goes through all of them.
local Views = {
  { name = "Roofs", 7, 19, -76, 14, -2 },
  { name = "Street", 1, 1.7, -34, -2, 8 },
  { name = "Yard", -18, 1.7, -23, -6, 20 },
  { 44, 1.7, 36, -8, -40 },
}

local pipeline, town, mode, setView, chosenView

local function setMode(chosen)
  mode = chosen
  pipeline.lodSetting.analyze.off = mode == Off
  pipeline.lodSetting.useGPUDriven = mode == Gpu
  pipeline.modulesSetting.actorSetting.useActorLod = mode ~= Off
  pipeline.modulesSetting:MarkDirty()
  for _, class in ipairs({ "DynLODAnimatorSRPScene", "DynLODEffectSRPScene" }) do
    town:GetComponent(reflect("SrpEngine.DynLOD." .. class)).Enabled = mode ~= Off
  end
end

local function setCells(on)
  reflect("SrpEngine.PVS.SRPSceneOcclusionCulling").SetEnable(on)
end

-- Without clusters the quarter's own renderers draw it; with them they only cast its shadows.
local function setClusters(on)
  pipeline.clusterSetting.useCluster = on
  local quarter = town:Find("Clusters")
  for i = 0, quarter.ChildCount - 1 do
    quarter:GetChild(i):GetComponent(Engine.Renderer).ShadowCasting = on and ShadowsOnly or CastsShadows
  end
end

local function show(view)
  setView(Vector3.New(view[1], view[2], view[3]), view[4], view[5])
end

-- Compares the CPU culler with and without cells, and the GPU culler with and without its frustum and Hi-Z tests.
local function compare(visit)
  local culling, cells = pipeline.cullingSetting, town:GetComponent(reflect("SrpEngine.PVS.SRPSceneOcclusionCulling"))
  local modeBefore, hizBefore, cellsBefore = mode, culling.hiz.useHiz, cells.enable
  local views = {}
  for _, culler in ipairs({ Cpu, Gpu }) do
    for _, view in ipairs(Views) do
      table.insert(views, function()
        setMode(culler)
        show(view)
      end)
    end
  end
  local count = Comparison.Run(visit, views, function(on)
    cells.enable, culling.useFrustum, culling.hiz.useHiz = on, on, on
  end)
  setMode(modeBefore)
  culling.hiz.useHiz, cells.enable = hizBefore, cellsBefore
  show(chosenView)
  if count then
    print_log(("Culling changed %d sampled pixels"):format(count))
  end
  return count
end

local function borrowSettings(visit)
  local lod, clusters = pipeline.lodSetting, pipeline.clusterSetting
  visit:OnLeave(function() pipeline:MarkDirty() end)
  for _, setting in ipairs({
    { lod.analyze, "off" }, { lod, "useGPUDriven" }, { lod.cpuCullingSetting, "screenSizeMulFactor" },
    { lod.gpuCullingSetting, "screenSizeMulFactor" }, { clusters, "useCluster" }, { clusters, "useTriangleCulling" },
    { pipeline.cullingSetting, "useFrustum" }, { pipeline.cullingSetting.hiz, "useHiz" }, { pipeline.modulesSetting.actorSetting, "useActorLod" },
  }) do
    visit:Set(setting[1], setting[2], setting[1][setting[2]])
  end
  visit:Set(lod.cpuCullingSetting, "updateSceneObjPerFrame", 160)
  visit:Set(lod.cpuCullingSetting, "minAnimatorCullDistance", 20)
  visit:FollowQuality(function(level)
    -- The GPU culler's factor scales the thresholds, which it measures against the longer side of the screen.
    lod.cpuCullingSetting.screenSizeMulFactor = DetailFactors[level]
    lod.gpuCullingSetting.screenSizeMulFactor = 0.6 / DetailFactors[level]
    lod:MarkDirty()
  end)
end

-- Returns the figures, each of which begins at another point of its way.
local function staggerWalkers()
  local figures = {}
  for _, group in ipairs({ town:Find("Animation"), town:Find("Parked") }) do
    for i = 0, group.ChildCount - 1 do
      local animator = group:GetChild(i):GetComponent(Engine.Animator)
      if animator then
        animator:Play("pace", 0, i * 0.37 % 1)
        figures[#figures + 1] = animator.Transform:Find("Figure")
      end
    end
  end
  return figures
end

local function addCensus(visit)
  local census, isTinted, frame = Census.New(town:Find("Models")), false, 0
  local note = visit.Panel:Note("")
  visit.Panel:Switch("Tint by level", false, function(on) isTinted = on end)
  visit:EachFrame(function()
    frame = frame + 1
    if frame % CensusInterval == 2 and not Hud.AreCountersPaused then
      local counts = census:Take(isTinted)
      Texts.Show(note, "Models drawn: {0} full, {1} reduced, {2} coarse. Figures and fires parked: {3}.",
        counts[1], counts[2], counts[3], town:Find("Parked").ChildCount)
    end
  end)
end

function Stop.Enter(visit)
  pipeline, town = reflect("SrpEngine.SRPEngine").GetPipelineAsset(), Engine.GameObject.Find("Town").Transform
  borrowSettings(visit)
  setMode(Cpu)
  setClusters(true)
  setView = Walker.Start(visit, nil, staggerWalkers())

  local panel = visit.Panel
  addCensus(visit)
  panel:Choice("LOD and culling", { "Off", "CPU", "GPU" }, Cpu, setMode)
  panel:Switch("Visibility cells", true, setCells)
  panel:Switch("Hi-Z occlusion", false, function(on) pipeline.cullingSetting.hiz.useHiz = on end)
  panel:Switch("Clusters", true, setClusters)
  panel:Switch("Cull their triangles", false, function(on) pipeline.clusterSetting.useTriangleCulling = on end)
  panel:Choice("Quality", Quality.Names, Quality.Level() + 1, function(number) Quality.Set(number - 1) end)
  chosenView = Views[1]
  panel:Choice("View", { Views[1].name, Views[2].name, Views[3].name }, 1, function(number)
    chosenView = Views[number]
    show(chosenView)
  end)
  local verdict
  panel:Button("Compare with culling off", function()
    local count = compare(visit)
    if count then
      verdict = verdict or panel:Note()
      Texts.Show(verdict, "Pixels that culling changed: {0}", count)
    end
  end)
end

-- Switches LOD and culling off once the stop is open, for the benchmark.
function Stop.SwitchOff()
  Wait.Run(function()
    while not mode do
      Wait.Frame()
    end
    setMode(Off)
  end)
end

return Stop
