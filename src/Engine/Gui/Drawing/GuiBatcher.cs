/*
 * Add clips each quad and files it under its layer; Draw then walks the layers from 0 upwards and
 * turns the quads into vertices. Append gathers them in one shared stream, and EndBatch moves that
 * stream into the mesh of a Batch together with its texture. Batches and layer lists are kept for
 * reuse by later repaints. Clear must come before the quads of a new repaint, because Draw leaves
 * the layers filled.
 */
using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Collects the quads of a repaint by layer and draws them, starting a new batch only where the texture changes.</summary>
internal sealed class GuiBatcher
{
    private static readonly int TextureId = Shader.Id("_MainTex");
    private static readonly int GlyphsId = Shader.Id("_UiGlyphs");

    private readonly VertexStreams vertices = new();
    private readonly List<List<GuiQuad>> layers = [];
    private readonly List<Batch> batches = [];
    private int batchCount;
    private Texture? texture;

    private Material Material =>
        field != null ? field : field = new Material(Shader.Find("Brennik/Gui")) { Name = "GUI", HideFlags = HideFlags.DontUnload };

    public void Clear()
    {
        foreach (var layer in layers)
            layer.Clear();
    }

    /// <summary>Adds the visible part of a quad. Higher layers are drawn over lower ones.</summary>
    public void Add(int layer, in GuiQuad quad, Rect clip)
    {
        // Empty bounds must not get through, as ClippedTo divides by their size.
        if (quad.Color.A == 0 || quad.Bounds.Width <= 0f || quad.Bounds.Height <= 0f || !quad.Bounds.Overlaps(clip))
            return;
        while (layers.Count <= layer)
            layers.Add([]);
        layers[layer].Add(quad.ClippedTo(clip));
    }

    public void Draw(RenderTexture target)
    {
        foreach (var layer in layers)
        {
            foreach (ref readonly var quad in CollectionsMarshal.AsSpan(layer))
                Append(quad);
        }
        // Nothing else closes the last batch, so its quads would be missing without this call.
        EndBatch();
        if (batchCount == 0)
            return;
        Targets.SetCamera(target, new Rect(0, 0, target.Width, target.Height));
        Targets.Bind(TargetId.Camera, default);
        // Maps y = 0 to the upper edge and Screen.Height to the lower one, as quads count from the
        // upper left.
        ViewBlock.Set(Matrix4.Identity, Matrix4.Orthographic(0f, Screen.Width, Screen.Height, 0f, -1f, 1f));
        var instance = InstanceBuffer.Append(Matrix4.Identity);
        var material = Material.State;
        for (var i = 0; i < batchCount; i++)
            DrawCalls.Draw(batches[i].Mesh, 0, material, material.Shader.Passes[0], batches[i].Properties.Values, instance, 1);
        batchCount = 0;
    }

    private void Append(in GuiQuad quad)
    {
        var isTextured = quad.Texture != null;
        // An untextured quad joins whatever batch is open. Quads with the textures A, none, A, B
        // make two batches: the first three, then B.
        if (isTextured && texture != null && quad.Texture != texture)
            EndBatch();
        if (isTextured)
            texture = quad.Texture;

        // The normal carries the shape's parameters to the shader.
        var shape = new Vector3(isTextured ? 0f : 1f, quad.CornerRadius, quad.Outline);
        // Read only after the possible EndBatch above, which empties the stream, so that the
        // triangles refer to this quad's own vertices.
        var first = vertices.VertexCount;
        vertices.Reserve(4, 6);
        foreach (var corner in (ReadOnlySpan<Vector2>)[Vector2.Zero, Vector2.UnitX, Vector2.One, Vector2.UnitY])
        {
            var uv = quad.UvMin + (quad.UvMax - quad.UvMin) * corner;
            var vertex = UiVertex.Simple with { Uv0 = new Vector4(uv, quad.HalfSize.X, quad.HalfSize.Y) };
            vertices.Add(vertex, new Vector3(quad.Bounds.Min + quad.Bounds.Size * corner, 0f), shape, quad.Color);
        }
        vertices.AddTriangle(first, first + 1, first + 2);
        vertices.AddTriangle(first + 2, first + 3, first);
    }

    private void EndBatch()
    {
        if (vertices.VertexCount == 0)
            return;
        if (batchCount == batches.Count)
            batches.Add(new Batch());
        var batch = batches[batchCount++];
        vertices.WriteTo(batch.Mesh);
        // Both properties are set each time, since a reused batch still holds those of an earlier
        // repaint. A batch of shapes alone gets the white texture.
        batch.Properties.SetTexture(TextureId, texture != null ? texture : Texture2D.White);
        batch.Properties.SetFloat(GlyphsId, texture is Texture2D { HoldsGlyphs: true } ? 1f : 0f);
        vertices.Clear();
        texture = null;
    }

    private sealed class Batch
    {
        public Mesh Mesh { get; } = new() { Name = "GUI", HideFlags = HideFlags.DontUnload };

        public PropertyBlock Properties { get; } = new();
    }
}
