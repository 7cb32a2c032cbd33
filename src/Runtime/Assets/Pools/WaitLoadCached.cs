namespace Brennik;

/// <summary>Waits for an asset of a pool. Afterwards it has the asset or an error, even if the pool drops its entry.</summary>
public abstract class WaitLoadCached<TAsset> : WaitInstruction where TAsset : EngineObject
{
    private readonly AssetCache<TAsset> cache;

    private protected WaitLoadCached(AssetCache<TAsset> cache) => this.cache = cache;

    public string? Error { get; private set; }

    public TAsset? LoadedObject { get; private set; }

    public bool StillWaiting
    {
        get
        {
            if (cache.IsLoading)
                return true;
            Error ??= cache.Error;
            LoadedObject = ReferenceEquals(LoadedObject, null) ? cache.CachedObject : LoadedObject;
            return false;
        }
    }

    public override bool KeepWaiting => StillWaiting;
}
