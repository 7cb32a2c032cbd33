using System.Numerics;

namespace Engine;

/// <summary>The mesh, material and clip state that one graphic submits to its canvas.</summary>
public sealed class CanvasItem
{
    /// <summary>From so many vertices on it pays to look which of a text's may be visible.</summary>
    private const int LongText = 4096;

    private readonly Graphic graphic;
    private List<UiVertex> vertices = [];
    private List<int> indices = [];
    private Rect meshBox;
    private Rect rectBox;
    private bool isFlat;
    private bool isMoved = true;
    private bool isAlphaDirty = true;

    internal CanvasItem(Graphic graphic) => this.graphic = graphic;

    /// <summary>Draws a mask once more after its descendants, which restores the stencil; null leaves that to others.</summary>
    public Material? PopMaterial { get; set => Set(ref field, value); }

    internal Graphic Graphic => graphic;

    internal Material? Material { get; set => Set(ref field, value); }

    internal Texture? Texture { get; set => Set(ref field, value); }

    internal bool IsCulled { get; set => Set(ref field, value); }

    internal Vector2 ClipSoftness { get; set => Set(ref field, value); }

    /// <summary>The clip rectangle in the space of the nearest canvas scaler; null for no clipping.</summary>
    internal Rect? Clip { get; private set; }

    /// <summary>Cuts the mesh in place of the clip rectangle, which then only encloses what is visible.</summary>
    internal ClipRegion? ClipRegion { get; private set; }

    /// <summary>The same in the space of the root canvas.</summary>
    internal Rect? ClipInRoot { get; private set; }

    /// <summary>Multiplied with the colours of the mesh.</summary>
    internal Color Tint
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            Version++;
            MarkChanged();
        }
    } = Color.White;

    internal List<UiVertex> Vertices => vertices;

    internal List<int> Indices => indices;

    /// <summary>The surroundings of the clip rectangle in the space of a long text, of which no more need be drawn; null to draw the whole mesh.</summary>
    internal Rect? DrawnPart { get; private set; }

    /// <summary>Incremented whenever the batched vertices would change.</summary>
    internal int Version { get; private set; }

    /// <summary>The matrix from the graphic's space to the root canvas's.</summary>
    internal Matrix4 Placement { get; private set; }

    /// <summary>The mesh's bounding rectangle in the root canvas's space.</summary>
    internal Rect Box { get; private set; }

    internal float Alpha { get; private set; } = 1f;

    /// <summary>The index in the back-to-front draw order.</summary>
    internal int DrawIndex { get; set; }

    internal void SetMesh(UiMeshBuilder mesh)
    {
        meshBox = UiVertex.BoundsOf(mesh.Vertices);
        mesh.MoveTo(ref vertices, ref indices);
        isMoved = true;
        Version++;
        MarkChanged();
    }

    /// <param name="clip">The clip rectangle, or null.</param>
    /// <param name="region">What is visible in it, if that isn't all.</param>
    internal void SetClip(Rect? clip, ClipRegion? region)
    {
        if (Clip == clip && region is null && ClipRegion is null)
            return;
        if (region is not null || ClipRegion is not null)
            Version++;
        (Clip, ClipRegion) = (clip, region);
        isMoved = true;
        MarkChanged();
    }

    internal void MarkMoved()
    {
        if (isMoved)
            return;
        isMoved = true;
        MarkChanged();
    }

    internal void MarkAlphaDirty()
    {
        if (isAlphaDirty)
            return;
        isAlphaDirty = true;
        MarkChanged();
    }

    /// <summary>A broad-phase test for raycasts: false if the rectangle cannot contain this point of the root canvas.</summary>
    internal bool MayContain(Vector2 point) => isMoved || !isFlat || rectBox.Contains(point);

    /// <summary>Resolves the inherited alpha and the transform to the root canvas.</summary>
    internal void Resolve(Canvas root)
    {
        if (isAlphaDirty)
        {
            isAlphaDirty = false;
            var alpha = CanvasGroup.AlphaOf(graphic.Transform);
            if (alpha != Alpha)
                Version++;
            Alpha = alpha;
        }
        if (!isMoved)
            return;
        isMoved = false;
        graphic.AwaitMove();
        var placement = CanvasSpace.Between(graphic.Transform, root.Transform);
        if (graphic is Text text)
        {
            // Glyphs stay sharp only on the pixel grid, and at the size that they were made for.
            ScaledTexts.Watch(text, placement);
            root.SnapToPixels(ref placement, text.RectTransform, text.GlyphScale);
        }
        Box = CanvasSpace.Enclose(placement, meshBox.Min, meshBox.Max);
        root.ThickenLine(ref placement, meshBox);
        if (placement != Placement)
            Version++;
        Placement = placement;
        ClipInRoot = Clip;
        if (Clip is { } clip && Canvas.ClipSpaceOf(graphic.Transform) is var space && !root.Transform.IsChildOf(space))
            ClipInRoot = CanvasSpace.Enclose(CanvasSpace.Between(space, root.Transform), clip.Min, clip.Max);
        isFlat = placement.M20 == 0f && placement.M21 == 0f && placement.M23 == 0f;
        var drawnPart = FindDrawnPart();
        if (drawnPart != DrawnPart)
            Version++;
        DrawnPart = drawnPart;
        // Pixel snapping may have shifted the mesh by up to half a pixel.
        var rect = graphic.RectTransform.Rect;
        rectBox = CanvasSpace.Enclose(placement, rect.Min - Vector2.One, rect.Max + Vector2.One);
    }

    internal void Release()
    {
        vertices = [];
        indices = [];
    }

    /// <summary>Most lines of a long text are scrolled out of view. A shader may still move those a little outside into it.</summary>
    private Rect? FindDrawnPart()
    {
        if (vertices.Count < LongText || graphic is not Text || !isFlat || ClipRegion is not null || ClipInRoot is not { } visible)
            return null;
        return CanvasSpace.Enclose(Placement.InverseOnPlane(), visible.Min - visible.Size / 2f, visible.Max + visible.Size / 2f);
    }

    private void Set<T>(ref T field, T value)
    {
        if (UiBehaviour.Change(ref field, value))
            MarkChanged();
    }

    private void MarkChanged()
    {
        if (graphic.IsRunning && graphic.Canvas is { } canvas)
            canvas.MarkChanged();
    }
}
