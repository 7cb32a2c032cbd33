-- Loading for coroutines: each function waits until what it was asked for is there, and returns nil if it can't be had. What
-- went wrong is in the log.

local AssetManager = reflect("Brennik.AssetManager")
local pool = reflect("Brennik.GameObjectPool").Instance
local LoadMode = Engine.SceneManagement.SceneLoadMode

-- What the scripts hold, by instance id, for the developer tools.
local Assets = { Loaded = {}, Spawned = {} }

-- While this is set, Load holds up the frame. Behind a loading screen that is best: in the background each asset takes some frames.
Assets.IsInHurry = false

local function track(map, bundle, name, object)
  if object then
    map[object.InstanceId] = { bundle = bundle, name = name, object = map == Assets.Spawned and object }
    Brennik.Singleton_RuntimeGUIMgr.Instance:OnLoadObject(bundle, name, object)
  end
  return object
end

local function finish(waiting)
  if waiting.KeepWaiting then
    Wait.For(waiting)
  end
  if waiting.Error then
    print_error(waiting.Error)
    return false
  end
  return true
end

-- Loads a scene in place of the present one, which stays until the other one's assets are there.
function Assets.Scene(bundle, name)
  local load = Assets.IsInHurry and AssetManager.LoadLevelSync or AssetManager.LoadLevel
  return finish(load(bundle, name, LoadMode.Single))
end

-- Loads an asset, which stays until the game stops.
function Assets.Load(bundle, name, class)
  local asset = Assets.IsInHurry and Assets.IsHere(bundle) and AssetManager.LoadObjectLocal(bundle, name, class)
  if asset then
    return track(Assets.Loaded, bundle, name, asset)
  end
  local waiting = AssetManager.LoadObject(bundle, name, class)
  return finish(waiting) and track(Assets.Loaded, bundle, name, waiting:GetObject()) or nil
end

-- Loads several assets of a bundle as fast as it goes. The function gets each with its name.
function Assets.LoadAll(bundle, names, class, f)
  local loads = {}
  for i, name in ipairs(names) do
    loads[i] = AssetManager.LoadObjectSync(bundle, name, class)
  end
  for i, name in ipairs(names) do
    if finish(loads[i]) then
      f(name, track(Assets.Loaded, bundle, name, loads[i]:GetObject()))
    end
  end
end

-- Loads a template without waiting; its bundle must be on this device.
function Assets.Now(bundle, name)
  return AssetManager.LoadObjectLocal(bundle, name, Engine.GameObject)
end

-- Takes an instance of a template out of the pool.
function Assets.Spawn(bundle, name)
  local instance
  pool:SpawnAsset(bundle, name, function(spawned)
    instance = spawned or false
  end)
  while instance == nil do
    Wait.Frame()
  end
  return track(Assets.Spawned, bundle, name, instance or nil)
end

-- Puts an instance of each template into the pool without waiting, so that its first use isn't late.
function Assets.Prewarm(bundle, names)
  for _, name in ipairs(names) do
    pool:SpawnAsset(bundle, name, function(spawned)
      if spawned then
        pool:Free(spawned)
      end
    end)
  end
end

-- Gives an instance back for its next use.
function Assets.Free(instance)
  Assets.Spawned[instance.InstanceId] = nil
  pool:Free(instance)
end

-- Whether a bundle and all that it needs are on this device.
function Assets.IsHere(bundle)
  return AssetManager.GetBundlesWithoutCached(bundle).Count == 0
end

-- Brings a bundle and all that it needs to this device, and tells how far it is: from 0 to 1, and bytes a second.
function Assets.Download(bundle, progress)
  local missing = AssetManager.GetBundlesWithoutCached(bundle)
  for i, name in iter(missing) do
    local waiting = AssetManager.UpdateBundle(name)
    while waiting.StillWaiting do
      progress((i + waiting.Progress) / missing.Count, waiting.DownloadSpeed)
      Wait.Frame()
    end
    if waiting.Error then
      return waiting.Error
    end
  end
end

return Assets
