using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Graphics that are drawn in one go.</summary>
internal sealed class CanvasBatch
{
    private static readonly int TextureId = Shader.Id("_MainTex");
    private static readonly int ClipId = Shader.Id("_UiClip");
    private static readonly int SoftnessId = Shader.Id("_UiClipSoftness");
    private static readonly int GlyphsId = Shader.Id("_UiGlyphs");
    private static readonly int DepthTestId = Shader.Id("_UiDepthTest");

    private static Vector3[] positions = [];
    private static Vector3[] normals = [];
    private static Vector4[] tangents = [];
    private static Color32[] colors = [];
    private static readonly Vector4[][] Uvs = [[], [], [], []];
    private static int[] indices = [];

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

    private bool Shows(List<CanvasItem> items)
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
        int vertexCount = 0, indexCount = 0;
        foreach (var (item, _) in parts)
        {
            vertexCount += item.VertexCount;
            indexCount += item.IndexCount;
        }
        // The mesh keeps its memory as long as the number of vertices stays, so it gets some to spare.
        var room = vertexCount <= Mesh.VertexCount && vertexCount * 4 >= Mesh.VertexCount ? Mesh.VertexCount : vertexCount + vertexCount / 4;
        Grow(room, indexCount);
        int vertex = 0, index = 0;
        foreach (var (item, _) in parts)
        {
            foreach (var corner in item.Indices.AsSpan(0, item.IndexCount))
                indices[index++] = vertex + corner;
            Copy(item, ref vertex);
        }
        positions.AsSpan(vertex, room - vertex).Clear();
        Mesh.SetVertices(positions.AsSpan(0, room));
        Mesh.SetNormals(normals.AsSpan(0, room));
        Mesh.SetTangents(tangents.AsSpan(0, room));
        Mesh.SetColors(colors.AsSpan(0, room));
        for (var set = 0; set < 4; set++)
            Mesh.SetUv(set, Uvs[set].AsSpan(0, room));
        Mesh.SetTriangles(indices.AsSpan(0, indexCount), 0);
        Mesh.Bounds = Box(positions.AsSpan(0, vertex));
    }

    private static void Copy(CanvasItem item, ref int vertex)
    {
        var placement = item.Placement;
        var tint = item.Tint with { A = item.Tint.A * item.Alpha };
        var isTinted = tint != Color.White;
        var isTurned = placement.M00 != 1f || placement.M11 != 1f || placement.M22 != 1f;
        foreach (ref readonly var source in item.Vertices.AsSpan(0, item.VertexCount))
        {
            positions[vertex] = placement.Point(source.Position);
            normals[vertex] = isTurned ? placement.Vector(source.Normal).Normalized() : source.Normal;
            tangents[vertex] = source.Tangent;
            colors[vertex] = isTinted ? Color32.From(source.Color.ToColor() * tint) : source.Color;
            Uvs[0][vertex] = source.Uv0;
            Uvs[1][vertex] = source.Uv1;
            Uvs[2][vertex] = source.Uv2;
            Uvs[3][vertex] = source.Uv3;
            vertex++;
        }
    }

    private static void Grow(int vertexCount, int indexCount)
    {
        if (positions.Length < vertexCount)
        {
            var size = (int)BitOperations.RoundUpToPowerOf2((uint)vertexCount);
            positions = new Vector3[size];
            normals = new Vector3[size];
            tangents = new Vector4[size];
            colors = new Color32[size];
            for (var set = 0; set < Uvs.Length; set++)
                Uvs[set] = new Vector4[size];
        }
        if (indices.Length < indexCount)
            indices = new int[(int)BitOperations.RoundUpToPowerOf2((uint)indexCount)];
    }

    private static Bounds Box(ReadOnlySpan<Vector3> points)
    {
        if (points.IsEmpty)
            return default;
        var min = points[0];
        var max = min;
        foreach (var point in points)
        {
            min = Vector3.Min(min, point);
            max = Vector3.Max(max, point);
        }
        return Bounds.Between(min, max);
    }
}
