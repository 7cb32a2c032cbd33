namespace Brennik;

/// <summary>Keeps one asset of a pool loaded as long as it points at it. It may be released on the finalizer thread.</summary>
public abstract class AssetReference<TAsset> where TAsset : EngineObject
{
    private TAsset? asset;
    private bool isRetained;

    private protected AssetReference()
    {
    }

    ~AssetReference() => TryRelease(finalized: true);

    /// <summary>Points at another asset and releases the previous one.</summary>
    private protected void Set(TAsset next)
    {
        if (ReferenceEquals(asset, next))
            return;
        TryRelease(finalized: false);
        asset = next;
        isRetained = TryRetain(next);
    }

    /// <param name="finalized">Defers the release to the next frame, because the pool is main-thread only.</param>
    internal void TryRelease(bool finalized)
    {
        if (isRetained && finalized)
            Queue(asset!);
        else if (isRetained)
            Free(asset!);
        isRetained = false;
        asset = null;
    }

    /// <returns>False for an asset that isn't the pool's.</returns>
    private protected abstract bool TryRetain(TAsset next);

    private protected abstract void Free(TAsset last);

    private protected abstract void Queue(TAsset last);
}
