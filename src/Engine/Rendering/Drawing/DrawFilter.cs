namespace Engine;

/// <summary>Which of the visible renderers are drawn.</summary>
/// <param name="MinQueue">Lowest render queue of the material.</param>
/// <param name="MaxQueue">Highest render queue of the material.</param>
/// <param name="LayerMask">A bit for each layer of the objects.</param>
/// <param name="RenderingLayerMask">Drawn if it has a bit in common with the renderer's.</param>
public readonly record struct DrawFilter(int MinQueue, int MaxQueue, uint LayerMask = uint.MaxValue, uint RenderingLayerMask = uint.MaxValue)
{
    public const int LastOpaque = 2500;
    public const int LastQueue = 5000;

    public static DrawFilter Opaque => new(0, LastOpaque);

    public static DrawFilter Transparent => new(LastOpaque + 1, LastQueue);

    public static DrawFilter All => new(0, LastQueue);
}
