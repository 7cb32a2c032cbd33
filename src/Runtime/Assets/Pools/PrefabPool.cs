namespace Brennik;

/// <summary>Object templates from bundles, and copies of them that keep their template loaded while they live.</summary>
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
        MostUnloadsPerSweep = 5,
    })
    {
    }

    /// <param name="assetID">The template; ".prefab" may be left out.</param>
    /// <param name="complete">Gets the template, or none if it can't be loaded; called inside the call if it is there already.</param>
    /// <param name="isSync">Takes no longer than a frame if the files are on this device.</param>
    public void Load(AssetID assetID, Action<GameObject?> complete, bool isSync = false) => LoadAsset(assetID, complete, isSync);

    /// <summary>How many templates are loaded at once while few wait.</summary>
    public void SetMaxLoadingCount(int count) => MaxLoadingCount = count;

    /// <summary>Copies a template into the scene, without a parent.</summary>
    public GameObject? Instantiate(GameObject? prefab)
    {
        if (prefab == null)
        {
            Logger.LogError("Try to Instantiate a null Prefab.");
            return null;
        }
        var instance = EngineObject.Instantiate(prefab);
        instance.GetOrAddComponent<PrefabReferenceHolder>().SetPrefabReference(ReferenceDict.AddPrefabReference(instance, prefab));
        return instance;
    }

    /// <summary>Adds a reference to a template; false if it isn't one of this pool's.</summary>
    public bool Retain(GameObject? prefab) => Retain(prefab, "Prefab");

    private protected override float ReleaseDelay(GameObject? asset, float standard) =>
        asset != null && asset.GetComponent<PoolStrategy>() is { } strategy ? strategy.PrefabReleaseAfterFree : standard;
}
