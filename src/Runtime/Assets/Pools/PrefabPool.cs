namespace Brennik;

/// <summary>Prefabs from bundles, and instances of them that keep their prefab loaded while they live.</summary>
public sealed class PrefabPool : AssetPool<PrefabPool, GameObject>
{
    private static readonly Logger Logger = LogSystem.GetLogger("PrefabPool");

    public PrefabPool() : base(new PoolRules("Prefab", typeof(GameObject))
    {
        WrongTypeError = "This asset: {0} is not a GameObject",
        Extensions = [".prefab"],
        MaxLoadingCount = 1,
        StartsFromPoolDelay = true,
        SweepInterval = 1f,
        MaxUnloadsPerSweep = 5,
    })
    {
    }

    /// <param name="assetID">The prefab; ".prefab" may be left out.</param>
    /// <param name="complete">Gets the prefab, or null if it can't be loaded; called synchronously if it is already loaded.</param>
    /// <param name="isSync">Completes within a frame if the files are on disk.</param>
    public void Load(AssetID assetID, Action<GameObject?> complete, bool isSync = false) => LoadAsset(assetID, complete, isSync);

    /// <summary>How many prefabs load concurrently while the queue is short.</summary>
    public void SetMaxLoadingCount(int count) => MaxLoadingCount = count;

    /// <summary>Instantiates a prefab in the scene.</summary>
    public GameObject? Instantiate(GameObject? prefab, Transform? parent = null)
    {
        if (prefab == null)
        {
            Logger.LogError("Try to Instantiate a null Prefab.");
            return null;
        }
        var instance = EngineObject.Instantiate(prefab, parent);
        instance.GetOrAddComponent<PrefabReferenceHolder>().SetPrefabReference(ReferenceDict.AddPrefabReference(instance, prefab));
        return instance;
    }

    /// <summary>Adds a reference to a prefab; false if it isn't one of this pool's.</summary>
    public bool Retain(GameObject? prefab) => Retain(prefab, "Prefab");

    private protected override float ReleaseDelay(GameObject? asset, float standard) =>
        asset != null && asset.GetComponent<PoolStrategy>() is { } strategy ? strategy.PrefabReleaseAfterFree : standard;
}
