namespace SrpEngine.Modules;

/// <summary>Shares the actors' low meshes by key, and gives each back to its loader when the last reference goes.</summary>
public sealed class ActorLodMeshPool
{
    /// <summary>The real time after which a failed load is tried again, in seconds.</summary>
    public const float RetryDelay = 10f;

    // Each entry remembers its loader, since scripts may install another one at any time.
    private readonly Dictionary<uint, (Mesh Mesh, IAssetLoader Loader)> lookup = [];
    private readonly Dictionary<uint, (int Session, IAssetLoader Loader)> loadingSessions = [];
    private readonly Dictionary<uint, int> refDic = [];
    private readonly Dictionary<uint, float> retryTimes = [];
    private IAssetLoader? assetLoader;

    /// <summary>Loads under way are stopped, so that the new loader is asked instead.</summary>
    public void SetAssetLoder(IAssetLoader? loader)
    {
        if (loader == assetLoader)
            return;
        assetLoader = loader;
        StopLoads();
    }

    public bool TryGetMesh(uint key, out Mesh? mesh)
    {
        mesh = lookup.GetValueOrDefault(key).Mesh;
        return mesh != null;
    }

    /// <summary>Requests an item's low mesh, unless it is on its way or has just failed.</summary>
    public void LoadMesh(SRPActor.LODItem item, bool async)
    {
        var key = item.key;
        if (item.renderer == null || loadingSessions.ContainsKey(key) || Time.RealNow < retryTimes.GetValueOrDefault(key))
            return;
        if (string.IsNullOrEmpty(item.lodBundleName) || string.IsNullOrEmpty(item.lodAssetName) || string.IsNullOrEmpty(item.lodSubAssetName))
        {
            Log.Error($"[SrpActor] lod asset missing! {item.renderer.Name} parent:{item.renderer.Transform.Parent.OrNull()?.Name}");
            retryTimes[key] = float.PositiveInfinity;
        }
        else if (assetLoader is not null)
        {
            Request(assetLoader, item, async);
        }
    }

    public void AddRef(uint key) => refDic[key] = refDic.GetValueOrDefault(key) + 1;

    public void RemoveRef(uint key)
    {
        if (!refDic.ContainsKey(key))
        {
            Log.Error($"[ActorLodMeshPool] RemoveRef出错 key:{key}");
            return;
        }
        if (--refDic[key] > 0)
            return;
        refDic.Remove(key);
        retryTimes.Remove(key);
        Release(key);
    }

    /// <summary>Releases every mesh and stops every load.</summary>
    public void Disopse()
    {
        foreach (var key in lookup.Keys.ToArray())
            Release(key);
        StopLoads();
    }

    private void Request(IAssetLoader loader, SRPActor.LODItem item, bool async)
    {
        var key = item.key;
        var isAnswered = false;
        void OnLoaded(EngineObject? loaded)
        {
            isAnswered = true;
            LoadCallBack(loaded, key, loader);
        }

        var session = async
            ? loader.LoadObjectAsync(item.lodBundleName, item.lodAssetName, item.lodSubAssetName, typeof(Mesh), OnLoaded)
            : loader.LoadObject(item.lodBundleName, item.lodAssetName, item.lodSubAssetName, typeof(Mesh), OnLoaded);
        if (!isAnswered)
            loadingSessions[key] = (session, loader);
    }

    private void LoadCallBack(EngineObject? loaded, uint key, IAssetLoader loader)
    {
        loadingSessions.Remove(key);
        var isWanted = refDic.ContainsKey(key);
        if (isWanted && loaded.OrNull() is Mesh mesh)
        {
            // An entry that is still here holds a mesh that somebody destroyed.
            Release(key);
            lookup[key] = (mesh, loader);
            return;
        }
        if (isWanted)
            retryTimes[key] = Time.RealNow + RetryDelay;
        if (loaded != null)
            loader.ReleaseObject(loaded);
    }

    private void Release(uint key)
    {
        if (lookup.Remove(key, out var entry))
            entry.Loader.ReleaseObject(entry.Mesh);
    }

    private void StopLoads()
    {
        foreach (var (session, loader) in loadingSessions.Values)
            loader.StopLoad(session);
        loadingSessions.Clear();
        retryTimes.Clear();
    }
}
