namespace Brennik;

/// <summary>Data assets from bundles: sound definitions, settings and the like.</summary>
public sealed class ScriptablePool() : AssetPool<ScriptablePool, DataAsset>(
    new PoolRules("DataAsset", typeof(DataAsset)) { CacheName = "ScriptableCache", DisplayName = "scriptable object", UsesRealTime = true })
{
    public void Load(AssetID assetID, Action<DataAsset?> complete) => LoadAsset(assetID, complete, isSync: false);

    public WaitLoadScriptable Load(AssetID assetID) => new(InternalLoad(assetID, isSync: false));
}
