namespace Brennik;

/// <inheritdoc/>
public sealed class WaitLoadFont : WaitLoadCached<Font>
{
    internal WaitLoadFont(AssetCache<Font> cache) : base(cache)
    {
    }
}
