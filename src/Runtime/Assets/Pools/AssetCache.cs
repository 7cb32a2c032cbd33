namespace Brennik;

/// <summary>One asset of a pool, from the first request until it is unloaded.</summary>
internal sealed class AssetCache<TAsset>(AssetID assetID, WaitLoadObject load) where TAsset : EngineObject
{
    public AssetID AssetID { get; } = assetID;

    /// <summary>The load, which holds the reference on the bundle.</summary>
    public WaitLoadObject Load { get; } = load;

    public bool IsLoading { get; set; } = true;

    public TAsset? CachedObject { get; set; }

    /// <summary>Why the load failed, or null.</summary>
    public string? Error { get; set; }

    public int ReferenceCount { get; set; }

    public float LastFreeTime { get; set; } = -1f;

    public float ReleaseAfterFree { get; set; }

    public bool IsIdle => ReferenceCount == 0 && !IsLoading;

    /// <summary>The asset was loaded, but somebody else has destroyed it.</summary>
    public bool IsAssetDestroyed => !ReferenceEquals(CachedObject, null) && CachedObject == null;
}
