namespace Engine;

/// <summary>One level of detail of a <see cref="LodGroup"/>.</summary>
[Saved]
public sealed class LodLevel
{
    /// <summary>The smallest height of the group, as a fraction of the viewport, at which this level is drawn.</summary>
    public float ScreenHeight;

    public Renderer?[] Renderers = [];
}
