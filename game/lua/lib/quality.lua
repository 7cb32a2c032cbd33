-- The game's quality level; 0 is the highest. It starts at the first of: a level set before the start, the environment variable
-- QUALITY, the player's last choice, and what suits the renderer.

local Assets = require("lib.assets")
local Client = require("lib.client")

local Quality = { Ultra = 0, High = 1, Medium = 2, Low = 3, Names = { "Ultra", "High", "Medium", "Low" } }

local PreferenceKey = "quality"
local OneCascade, TwoCascades, FourCascades = 0, 1, 2
local LargeShadowMap, SmallShadowMap = 0, 1
local FullShaders, PlainShaders = 300, 200

-- The pipeline's values at each level. Distances are in metres; the first cascade, the resolution and the size of the bloom are in percent.
local Presets = {
  [Quality.Ultra] = { cascades = FourCascades, shadowDistance = 80, shadowMap = LargeShadowMap, shaders = FullShaders, resolution = 100, bloom = 50 },
  [Quality.High] = { cascades = TwoCascades, firstCascade = 20, shadowDistance = 60, shadowMap = LargeShadowMap, shaders = FullShaders, resolution = 100, bloom = 50 },
  [Quality.Medium] = { cascades = OneCascade, shadowDistance = 42, shadowMap = LargeShadowMap, shaders = FullShaders, resolution = 100, bloom = 30 },
  [Quality.Low] = { cascades = OneCascade, shadowDistance = 30, shadowMap = SmallShadowMap, shaders = PlainShaders, resolution = 70, bloom = 30 },
}

local wasSet = false
local resolutionLimit
local pipeline

-- The game's pipeline asset, also while the built-in camera path draws in its place.
function Quality.Pipeline()
  pipeline = reflect("SrpEngine.SRPEngine").GetPipelineAsset() or pipeline
  return pipeline
end

local function applyPreset()
  local level = QualityConfig.QualityLevel
  local preset, asset = Presets[level], Quality.Pipeline()
  local shadow, quality = asset.shadow, asset.quality
  shadow.shadowCascades, shadow.shadowDistance, shadow.shadowResolution = preset.cascades, preset.shadowDistance, preset.shadowMap
  shadow.csSplit1 = preset.firstCascade or shadow.csSplit1
  quality.qualityLevel, quality.shaderQuality = level, preset.shaders
  quality.mainCameraResolution = math.min(preset.resolution, resolutionLimit or preset.resolution)
  asset.postProcessing.bloomPrefilterSize = preset.bloom
  asset:MarkDirty()
end

-- The level with this number or name, or nil.
local function find(level)
  for i, name in ipairs(Quality.Names) do
    if tonumber(level) == i - 1 or tostring(level):lower() == name:lower() then
      return i - 1
    end
  end
end

local function firstLevel()
  local suited = Engine.Rendering.GraphicsCapabilities.IsSoftwareRenderer and Quality.Medium or Quality.Ultra
  return find(Engine.Preferences.GetInt(PreferenceKey, suited)) or suited
end

function Quality.Level()
  return QualityConfig.QualityLevel
end

-- Whether the level is this one or a better one.
function Quality.AtLeast(level)
  return Quality.Level() <= level
end

-- Switches to a level, given by number or name, until the game stops.
function Quality.Set(level)
  QualityConfig.QualityLevel = find(level) or error(("There is no quality level %q; there are %s"):format(tostring(level), table.concat(Quality.Names, ", ")), 2)
  wasSet = true
end

-- Switches to a level and starts with it from now on.
function Quality.Choose(level)
  Quality.Set(level)
  Engine.Preferences.SetInt(PreferenceKey, Quality.Level())
end

-- Draws the world with at most this resolution, in percent, whatever the level is; nil lifts the limit. The UI stays sharp.
function Quality.LimitResolution(percent)
  if percent ~= resolutionLimit then
    resolutionLimit = percent
    applyPreset()
  end
end

-- Calls a function with the level, now and after each switch. Returns a function that ends this.
function Quality.Follow(f)
  local listener = QualityConfig.ListenQualityChanged(function() f(Quality.Level()) end)
  f(Quality.Level())
  return function() QualityConfig.UnlistenQualtiy(listener) end
end

function Quality.Start()
  Assets.Load("settings", "quality.asset", QualityConfig)
  if not wasSet then
    local forced = os.getenv("QUALITY")
    if forced and not find(forced) then
      print_error(("QUALITY is %q; it must be one of %s"):format(forced, table.concat(Quality.Names, ", ")))
    end
    Quality.Set(find(forced) or firstLevel())
  end
  Quality.Follow(applyPreset)
  Client.OnStop(QualityConfig.OnGameStop)
end

return Quality
