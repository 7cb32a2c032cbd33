namespace Brennik;

/// <summary>Materials from bundles.</summary>
public sealed class MaterialPool() : AssetPool<MaterialPool, Material>(new PoolRules("Material", typeof(Material)) { UsesRealTime = true })
{
    public void Load(AssetID assetID, Action<Material?> complete) => LoadAsset(assetID, complete, isSync: false);

    public WaitLoadMaterial Load(AssetID assetID) => new(InternalLoad(assetID, isSync: false));
}
