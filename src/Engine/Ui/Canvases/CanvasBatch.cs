using System.Numerics;

namespace Engine;

/// <summary>Graphics that are drawn in one go.</summary>
internal sealed class CanvasBatch
{
    private static readonly int TextureId = Shader.Id("_MainTex");
    private static readonly int ClipId = Shader.Id("_UiClip");
    private static readonly int SoftnessId = Shader.Id("_UiClipSoftness");
    private static readonly int GlyphsId = Shader.Id("_UiGlyphs");
    private static readonly int DepthTestId = Shader.Id("_UiDepthTest");

    private static readonly VertexSheet Sheet = new();

    private readonly List<(CanvasItem Item, int Version)> parts = [];
    private CanvasRenderer? renderer;
    private CanvasMode shownMode;

    public Mesh Mesh { get; } = new() { Name = "UI", HideFlags = HideFlags.DontUnload };

    public PropertyBlock Values { get; } = new();

    public CanvasLook Look { get; private set; }

    /// <summary>Takes over what is to be drawn, and fills the mesh if that is something new.</summary>
    public void Show(in CanvasLook look, List<CanvasItem> items)
    {
        var isNew = Look != look;
        if (isNew)
        {
            Look = look;
            Values.SetTexture(TextureId, look.Texture);
            Values.SetVector(ClipId, look.Clip is { } clip ? new Vector4(clip.Min, clip.Max.X, clip.Max.Y) : Vector4.Zero);
            Values.SetVector(SoftnessId, new Vector4(look.Softness, 0f, 0f));
            Values.SetFloat(GlyphsId, look.Texture is Texture2D { Format: TextureFormat.Alpha8 } ? 1f : 0f);
        }
        if (!Shows(items))
        {
            parts.Clear();
            foreach (var item in items)
                parts.Add((item, item.Version));
            Fill();
            isNew = true;
        }
        if (isNew)
            renderer?.Renew();
    }

    /// <summary>Shows the batch to the cameras, unless the canvas lies over the screen.</summary>
    /// <param name="canvas">The canvas that sorts the batch.</param>
    /// <param name="sequence">The place among all that canvases draw.</param>
    public void Place(Canvas canvas, int sequence)
    {
        var mode = canvas.RootCanvas.EffectiveMode;
        if (mode == CanvasMode.Overlay)
        {
            EngineObject.DestroyNow(renderer);
            renderer = null;
            return;
        }
        // In the world, walls can stand before a canvas.
        Values.SetInt(DepthTestId, (int)(mode == CanvasMode.World ? Comparison.LessEqual : Comparison.Always));
        if (renderer is null || shownMode != mode)
        {
            renderer ??= new CanvasRenderer(canvas, this);
            shownMode = mode;
            renderer.Renew();
        }
        renderer.Follow(sequence);
    }

    /// <summary>Draws straight into the present target.</summary>
    public void Draw(int record)
    {
        var material = Look.Material.State;
        foreach (var pass in material.Shader.Passes)
            DrawCalls.Draw(Mesh, 0, material, pass, Values.Values, record, 1);
    }

    public void Release()
    {
        EngineObject.DestroyNow(renderer);
        EngineObject.DestroyNow(Mesh);
    }

    /// <summary>Whether the mesh holds exactly these, as they look now.</summary>
    public bool Shows(List<CanvasItem> items)
    {
        if (items.Count != parts.Count)
            return false;
        for (var i = 0; i < items.Count; i++)
        {
            if (!ReferenceEquals(items[i], parts[i].Item) || items[i].Version != parts[i].Version)
                return false;
        }
        return true;
    }

    private void Fill()
    {
        Sheet.Clear();
        foreach (var (item, _) in parts)
        {
            Sheet.Reserve(item.VertexCount, item.IndexCount);
            var first = Sheet.VertexCount;
            foreach (var corner in item.Indices.AsSpan(0, item.IndexCount))
                Sheet.AddIndex(first + corner);
            Copy(item);
        }
        Sheet.WriteTo(Mesh);
    }

    private static void Copy(CanvasItem item)
    {
        var placement = item.Placement;
        var tint = item.Tint with { A = item.Tint.A * item.Alpha };
        var isTinted = tint != Color.White;
        var isTurned = placement.M00 != 1f || placement.M11 != 1f || placement.M22 != 1f;
        foreach (ref readonly var vertex in item.Vertices.AsSpan(0, item.VertexCount))
        {
            Sheet.Add(vertex,
                placement.TransformPoint(vertex.Position),
                isTurned ? placement.TransformVector(vertex.Normal).Normalized() : vertex.Normal,
                isTinted ? Color32.From(vertex.Color.ToColor() * tint) : vertex.Color);
        }
    }
}
