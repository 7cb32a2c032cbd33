using System.Numerics;

namespace Brennik;

/// <summary>The base of mesh effects that rewrite a graphic's mesh as a stream of unshared triangle vertices.</summary>
public abstract class TriangleStreamEffect : MeshEffect
{
    /// <summary>A quad with the corners 1, 2, 3, 4 appears in the stream as 1, 2, 3, 3, 4, 1.</summary>
    protected const int VerticesPerQuad = 6;

    public override void ModifyMesh(UiMeshBuilder mesh)
    {
        if (!IsActiveAndEnabled || mesh.VertexCount == 0)
            return;
        var stream = UIVertexListPool.Get();
        mesh.GetTriangleStream(stream);
        if (Modify(stream) is { } modified)
            mesh.SetTriangleStream(modified);
        UIVertexListPool.Release(stream);
    }

    /// <returns>The new stream, usually the same list; null leaves the mesh as it was.</returns>
    protected abstract List<UiVertex>? Modify(List<UiVertex> verts);

    /// <inheritdoc cref="MeshEffect.SetAndRebuild{T}"/>
    protected void SetAndRebuild(ref Color field, Color value) => RebuildIf(EffectProperty.Set(ref field, value));

    /// <inheritdoc cref="MeshEffect.SetAndRebuild{T}"/>
    protected void SetAndRebuild(ref Vector2 field, Vector2 value) => RebuildIf(EffectProperty.Set(ref field, value));

    private void RebuildIf(bool hasChanged)
    {
        if (hasChanged)
            MarkVerticesDirty();
    }
}
