using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>The merged mesh of graphics that share one draw call.</summary>
internal sealed class CanvasBatch
{
    private static readonly int TextureId = Shader.Id("_MainTex");
    private static readonly int ClipId = Shader.Id("_UiClip");
    private static readonly int SoftnessId = Shader.Id("_UiClipSoftness");
    private static readonly int GlyphsId = Shader.Id("_UiGlyphs");
    private static readonly int DepthTestId = Shader.Id("_UiDepthTest");
    private static readonly int SourceBlendId = Shader.Id("_UiSourceBlend");

    /// <summary>Codes of <see cref="RenderState"/>.</summary>
    private const int One = 1, SourceAlpha = 5;

    private static readonly VertexStreams Streams = new();

    /// <summary>Where the vertices of a mesh that is drawn in part have gone.</summary>
    private static int[] placesInStreams = [];

    private readonly List<(CanvasItem Item, int Version)> contents = [];
    private CanvasRenderer? renderer;
    private CanvasMode shownMode;
    private bool isPremultiplied;

    public Mesh Mesh { get; } = new() { Name = "UI", HideFlags = HideFlags.DontUnload };

    public PropertyBlock Values { get; } = new();

    public BatchKey Key { get; private set; }

    /// <summary>Whether the texture is another one than the batch was made for: a camera may draw there now, or it was destroyed.</summary>
    public bool IsOutdated => Key.Texture is { IsDestroyed: true } || IsPremultiplied(Key) != isPremultiplied;

    /// <summary>Assigns the batch's graphics, and rebuilds the mesh if they have changed.</summary>
    public void SetContents(in BatchKey key, List<CanvasItem> items)
    {
        var isNew = Key != key || IsPremultiplied(key) != isPremultiplied;
        if (isNew)
        {
            Key = key;
            Values.SetTexture(TextureId, key.Texture);
            Values.SetVector(ClipId, key.Clip is { } clip ? new Vector4(clip.Min, clip.Max.X, clip.Max.Y) : Vector4.Zero);
            Values.SetVector(SoftnessId, new Vector4(key.Softness, 0f, 0f));
            isPremultiplied = IsPremultiplied(key);
            Values.SetFloat(GlyphsId, isPremultiplied ? -1f : key.Texture is Texture2D { HoldsGlyphs: true } ? 1f : 0f);
            Values.SetInt(SourceBlendId, isPremultiplied ? One : SourceAlpha);
        }
        if (!Holds(items))
        {
            contents.Clear();
            foreach (var item in items)
                contents.Add((item, item.Version));
            Fill();
            isNew = true;
        }
        if (isNew)
            renderer.OrNull()?.Renew();
    }

    /// <summary>Registers a renderer for the batch, unless the canvas is an overlay.</summary>
    /// <param name="canvas">The canvas that sorts the batch.</param>
    /// <param name="sequence">The batch's index in the draw sequence of all canvases.</param>
    public void Place(Canvas canvas, int sequence)
    {
        var mode = canvas.RootCanvas.EffectiveMode;
        if (mode == CanvasMode.Overlay)
        {
            EngineObject.DestroyNow(renderer);
            renderer = null;
            return;
        }
        // Only world-space canvases are depth-tested against the scene.
        Values.SetInt(DepthTestId, (int)(mode == CanvasMode.World ? Comparison.LessEqual : Comparison.Always));
        if (renderer == null || shownMode != mode)
        {
            renderer = renderer.OrNull() ?? new CanvasRenderer(canvas, this);
            shownMode = mode;
            renderer.Renew();
        }
        renderer.Follow(sequence);
    }

    /// <summary>Lets go of everything but the mesh's memory.</summary>
    public void Clear()
    {
        EngineObject.DestroyNow(renderer);
        renderer = null;
        contents.Clear();
        Values.Clear();
        Key = default;
    }

    /// <summary>Draws immediately into the bound render target.</summary>
    public void Draw(int record) => DrawCalls.DrawPasses(Mesh, Key.Material.State, Values.Values, record);

    public void Release()
    {
        EngineObject.DestroyNow(renderer);
        EngineObject.DestroyNow(Mesh);
    }

    /// <summary>Whether the mesh holds exactly these items, at their current versions.</summary>
    public bool Holds(List<CanvasItem> items)
    {
        if (items.Count != contents.Count)
            return false;
        for (var i = 0; i < items.Count; i++)
        {
            if (!ReferenceEquals(items[i], contents[i].Item) || items[i].Version != contents[i].Version)
                return false;
        }
        return true;
    }

    /// <summary>Shaders with a blending of their own get all textures alike.</summary>
    private static bool IsPremultiplied(in BatchKey key) =>
        key.Texture is RenderTexture { IsPremultiplied: true } && key.Material != null && key.Material.Shader.HasProperty(SourceBlendId);

    private void Fill()
    {
        Streams.Clear();
        foreach (var (item, _) in contents)
        {
            if (item.DrawnPart is { } part)
            {
                AppendPart(item, part);
                continue;
            }
            Streams.Reserve(item.Vertices.Count, item.Indices.Count);
            var first = Streams.VertexCount;
            AppendVertices(item, CollectionsMarshal.AsSpan(item.Vertices));
            var indices = CollectionsMarshal.AsSpan(item.Indices);
            if (item.ClipRegion is { } region && !region.Contains(item.Box))
            {
                region.AddVisible(Streams, first, indices);
                continue;
            }
            foreach (var corner in indices)
                Streams.AddIndex(first + corner);
        }
        Streams.WriteTo(Mesh);
    }

    /// <summary>Appends the triangles that may touch a rectangle in the item's own space, with their vertices.</summary>
    private static void AppendPart(CanvasItem item, in Rect part)
    {
        const int notAdded = -1;
        var vertices = CollectionsMarshal.AsSpan(item.Vertices);
        var indices = CollectionsMarshal.AsSpan(item.Indices);
        if (placesInStreams.Length < vertices.Length)
            placesInStreams = new int[vertices.Length * 2];
        placesInStreams.AsSpan(0, vertices.Length).Fill(notAdded);
        var (min, max) = (new Vector3(part.Min, float.NegativeInfinity), new Vector3(part.Max, float.PositiveInfinity));
        for (var i = 0; i + 2 < indices.Length; i += 3)
        {
            var (a, b, c) = (vertices[indices[i]].Position, vertices[indices[i + 1]].Position, vertices[indices[i + 2]].Position);
            if (Vector3.LessThanAny(Vector3.Max(Vector3.Max(a, b), c), min) || Vector3.GreaterThanAny(Vector3.Min(Vector3.Min(a, b), c), max))
                continue;
            Streams.Reserve(3, 3);
            foreach (var corner in indices.Slice(i, 3))
            {
                ref var place = ref placesInStreams[corner];
                if (place == notAdded)
                {
                    place = Streams.VertexCount;
                    AppendVertices(item, vertices.Slice(corner, 1));
                }
                Streams.AddIndex(place);
            }
        }
    }

    private static void AppendVertices(CanvasItem item, ReadOnlySpan<UiVertex> vertices)
    {
        var placement = item.Placement;
        var tint = item.Tint with { A = item.Tint.A * item.Alpha };
        var isTinted = tint != Color.White;
        var isRotatedOrScaled = placement.M00 != 1f || placement.M11 != 1f || placement.M22 != 1f;
        foreach (ref readonly var vertex in vertices)
        {
            Streams.Add(vertex,
                placement.TransformPoint(vertex.Position),
                isRotatedOrScaled ? placement.TransformVector(vertex.Normal).Normalized() : vertex.Normal,
                isTinted ? Color32.From(vertex.Color.ToColor() * tint) : vertex.Color);
        }
    }
}
