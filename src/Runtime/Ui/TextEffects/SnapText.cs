using Brennik;

/// <summary>A text for pooled cells: it shares its generators while it is disabled, and leaves out the empty quads of spaces and tags.</summary>
public sealed class SnapText : Text
{
    private static readonly ObjectPool<TextGenerator> TextGeneratorPool = new(static generator => generator.Invalidate());

    private TextGenerator? textCache;
    private TextGenerator? textCacheForLayout;

    public override TextGenerator Generator => textCache ??= TextGeneratorPool.Get();

    public override TextGenerator LayoutGenerator => textCacheForLayout ??= TextGeneratorPool.Get();

    protected override void OnDisable()
    {
        Release(ref textCache);
        Release(ref textCacheForLayout);
        base.OnDisable();
    }

    protected override void PopulateMesh(UiMeshBuilder mesh)
    {
        var unitsPerPixel = 1f / PixelsPerUnit;
        Span<UiVertex> corners = stackalloc UiVertex[4];
        foreach (ref readonly var quad in LayOut(Content))
        {
            if (quad.Width == 0f)
                continue;
            quad.GetCorners(unitsPerPixel, corners);
            mesh.AddQuad(corners);
        }
    }

    private static void Release(ref TextGenerator? generator)
    {
        if (generator is not null)
            TextGeneratorPool.Release(generator);
        generator = null;
    }
}
