namespace Brennik;

/// <summary>Fonts from bundles.</summary>
public sealed class FontPool() : AssetPool<FontPool, Font>(new PoolRules("Font", typeof(Font)) { UsesRealTime = true })
{
    public void Load(AssetID assetID, Action<Font?> complete) => Load(assetID, complete, isSync: false, mayWait: false);

    public WaitLoadFont Load(AssetID assetID) => new(Find(assetID, isSync: false));
}
