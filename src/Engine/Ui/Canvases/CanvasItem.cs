using System.Numerics;

namespace Engine;

/// <summary>What one graphic gives its canvas to draw.</summary>
public sealed class CanvasItem
{
    private readonly Graphic graphic;
    private Material? popMaterial;
    private Rect meshBox;
    private Rect rectBox;
    private bool isFlat;
    private bool isMoved = true;
    private bool isAlphaDirty = true;

    internal CanvasItem(Graphic graphic) => this.graphic = graphic;

    /// <summary>How many draws take the graphic's mask off again after everything below it; 0 leaves that to somebody else.</summary>
    public int PopMaterialCount
    {
        get => popMaterial is null ? 0 : 1;
        set
        {
            if (value <= 0)
                SetPop(null);
        }
    }

    /// <summary>Whether those draws take place.</summary>
    public bool HasPopInstruction
    {
        get;
        set
        {
            field = value;
            MarkChanged();
        }
    }

    internal Graphic Graphic => graphic;

    internal Material? Material { get; set => Set(ref field, value); }

    internal Texture? Texture { get; set => Set(ref field, value); }

    internal Material? PopMaterial => HasPopInstruction ? popMaterial : null;

    internal bool IsCulled { get; set => Set(ref field, value); }

    internal Vector2 ClipSoftness { get; set => Set(ref field, value); }

    /// <summary>What is visible, in the space of the nearest canvas scaler; none for all.</summary>
    internal Rect? Clip { get; private set; }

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

    /// <summary>Glyphs are drawn for whole pixels, so their mesh is moved to them.</summary>
    internal bool SnapsToPixels { get; set; }

    internal UiVertex[] Vertices { get; private set; } = [];

    internal int VertexCount { get; private set; }

    internal int[] Indices { get; private set; } = [];

    internal int IndexCount { get; private set; }

    /// <summary>Changes with everything that shows in the vertices.</summary>
    internal int Version { get; private set; }

    /// <summary>From the graphic to the root canvas.</summary>
    internal Matrix4 Placement { get; private set; }

    /// <summary>The rectangle round the mesh on the root canvas.</summary>
    internal Rect Box { get; private set; }

    internal float Alpha { get; private set; } = 1f;

    /// <summary>The place in the order of drawing, from the back.</summary>
    internal int DrawIndex { get; set; }

    internal void SetMesh(UiMeshBuilder mesh)
    {
        VertexCount = mesh.VertexCount;
        IndexCount = mesh.IndexCount;
        if (Vertices.Length < VertexCount || Vertices.Length > VertexCount * 4 + 64)
            Vertices = new UiVertex[VertexCount];
        if (Indices.Length < IndexCount || Indices.Length > IndexCount * 4 + 64)
            Indices = new int[IndexCount];
        mesh.Vertices.CopyTo(Vertices);
        mesh.Indices.CopyTo(Indices);
        meshBox = BoxOf(mesh.Vertices);
        isMoved = true;
        Version++;
        MarkChanged();
    }

    internal void SetPop(Material? material)
    {
        popMaterial = material;
        HasPopInstruction = material is not null;
    }

    internal void SetClip(Rect? clip)
    {
        if (Clip == clip)
            return;
        Clip = clip;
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

    /// <summary>A quick answer for the pointer: false if the graphic's rectangle can't lie at this point of the root canvas.</summary>
    internal bool MayContain(Vector2 point) => isMoved || !isFlat || rectBox.Contains(point);

    /// <summary>Works out what depends on the objects above.</summary>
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
        _ = graphic.Transform.LocalToWorld; // read again, so that the next movement is noticed
        var placement = CanvasSpace.Between(graphic.Transform, root.Transform);
        if (SnapsToPixels)
            root.SnapToPixels(ref placement, graphic.RectTransform);
        if (placement != Placement)
            Version++;
        Placement = placement;
        Box = CanvasSpace.Enclose(placement, meshBox.Min, meshBox.Max);
        isFlat = placement.M20 == 0f && placement.M21 == 0f && placement.M23 == 0f;
        // Moving to whole pixels may have cost it up to half of one.
        var rect = graphic.RectTransform.Rect;
        rectBox = CanvasSpace.Enclose(placement, rect.Min - Vector2.One, rect.Max + Vector2.One);
    }

    internal void Release()
    {
        Vertices = [];
        Indices = [];
        VertexCount = IndexCount = 0;
    }

    private static Rect BoxOf(ReadOnlySpan<UiVertex> vertices)
    {
        if (vertices.IsEmpty)
            return default;
        var min = vertices[0].Position;
        var max = min;
        foreach (ref readonly var vertex in vertices)
        {
            min = Vector3.Min(min, vertex.Position);
            max = Vector3.Max(max, vertex.Position);
        }
        return new Rect(min.X, min.Y, max.X - min.X, max.Y - min.Y);
    }

    private void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        MarkChanged();
    }

    private void MarkChanged()
    {
        if (graphic.IsRunning && graphic.Canvas is { } canvas)
            canvas.MarkChanged();
    }
}
