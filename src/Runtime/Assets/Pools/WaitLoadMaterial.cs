namespace Brennik;

/// <inheritdoc/>
public sealed class WaitLoadMaterial : WaitLoadCached<Material>
{
    internal WaitLoadMaterial(AssetCache<Material> cache) : base(cache)
    {
    }
}
