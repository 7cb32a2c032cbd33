namespace Brennik;

/// <inheritdoc/>
public sealed class WaitLoadScriptable : WaitLoadCached<DataAsset>
{
    internal WaitLoadScriptable(AssetCache<DataAsset> cache) : base(cache)
    {
    }
}
