namespace Engine;

/// <summary>
/// The base of particle and trail renderers. Their quads face the viewer, so they are built for each draw: every camera gets its
/// own, and an effect that nobody sees costs nothing to build.
/// </summary>
public abstract class EffectRenderer : Renderer
{
    private const int IndicesPerQuad = 6;

    private Mesh? mesh;
    private int quadCount;

    private protected EffectRenderer() => ShadowCasting = ShadowCasting.Off;

    /// <summary>What a renderer without a material draws with.</summary>
    internal abstract Material FallbackMaterial { get; }

    private protected override ref readonly Matrix4 DrawMatrix => ref Matrix4.Identity;

    /// <summary>Writes four world-space vertices for each quad, clockwise as seen from the camera.</summary>
    internal abstract void WriteQuads(Span<EffectVertex> vertices, in Matrix4 cameraToWorld);

    protected override void OnDestroy()
    {
        DestroyNow(mesh);
        base.OnDestroy();
    }

    /// <summary>Tells the renderer that its quads, and with them its bounds, have changed.</summary>
    private protected void SetQuadCount(int count)
    {
        quadCount = count;
        mesh.OrNull()?.SetStreamedIndexCount(count * IndicesPerQuad);
        OnMoved();
    }

    private protected override void CollectDraws(List<SubMeshDraw> draws)
    {
        if (mesh == null)
            mesh = Mesh.Streamed(StreamQuads);
        mesh.SetStreamedIndexCount(quadCount * IndicesPerQuad);
        var material = MaterialsState.ShownValue(this).FirstOrDefault();
        draws.Add(new SubMeshDraw(mesh, 0, material != null ? material : FallbackMaterial));
    }

    private uint StreamQuads()
    {
        var stream = QuadStream.Shared;
        WriteQuads(stream.Append(quadCount), ViewBlock.CameraToWorld);
        return stream.VertexArray;
    }
}
