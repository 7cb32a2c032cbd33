-- Loading for coroutines: each function waits until what it was asked for is there, and gives nothing if it can't be had. What
-- went wrong is in the log.

local AssetManager = Brennik.AssetManager
local LoadMode = Engine.SceneManagement.SceneLoadMode
local pool = reflect("Brennik.GameObjectPool").Instance

local Assets = {}

local function finish(waiting)
  Wait.For(waiting)
  if waiting.Error then
    print_error(waiting.Error)
    return false
  end
  return true
end

-- Reads the list of all bundles; nothing can be loaded before.
function Assets.Start()
  local manifest = AssetManager.LoadLocalManifest("AssetBundle")
  return manifest ~= nil and finish(manifest)
end

-- Loads a scene in place of the present one.
function Assets.Scene(bundle, name)
  return finish(AssetManager.LoadLevel(bundle, name, LoadMode.Single))
end

-- Loads an asset. Its bundle stays open until the game stops.
function Assets.Load(bundle, name, class)
  local waiting = AssetManager.LoadObject(bundle, name, class)
  return finish(waiting) and waiting:GetObject() or nil
end

-- Takes a copy of a template out of the pool.
function Assets.Spawn(bundle, name, parent)
  local co, instance = coroutine.running()
  local waits = false
  pool:SpawnAsset(bundle, name, function(spawned)
    instance = spawned or false
  end)
  while instance == nil do
    Wait.Frame()
  end
  if instance and parent then
    instance.Transform:SetParent(parent, false)
  end
  return instance or nil
end

-- Gives a copy back to the pool, for its next use.
function Assets.Free(instance)
  pool:Free(instance)
end

return Assets
