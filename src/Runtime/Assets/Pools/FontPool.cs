namespace Brennik;

/// <summary>Fonts from bundles.</summary>
public sealed class FontPool() : AssetPool<FontPool, Font>(new PoolRules("Font", typeof(Font)) { UsesRealTime = true })
{
    public void Load(AssetID assetID, Action<Font?> complete) => LoadAsset(assetID, complete, isSync: false);

    public WaitLoadFont Load(AssetID assetID) => new(InternalLoad(assetID, isSync: false));
}
