using System.Numerics;

namespace SrpEngine.LOD;

/// <summary>A renderer that baked LOD data refers to, with the mesh, the material and the place that the data was made for.</summary>
internal sealed record LodSource(int SceneIndex, int LodIndex, MeshFilter Filter, MeshRenderer Renderer, Mesh? Mesh, Material Material)
{
    /// <summary>Metres that count as no move.</summary>
    private const float Tolerance = 0.01f;

    private readonly Matrix4 placement = Renderer.Transform.LocalToWorld;

    /// <summary>Whether it stands where the data was made for it.</summary>
    public bool IsInPlace => IsAt(placement);

    public bool IsAt(in Matrix4 place)
    {
        ref readonly var now = ref Renderer.Transform.LocalToWorld;
        if (now == place)
            return true;
        for (var column = 0; column < 4; column++)
        {
            if (Vector4.DistanceSquared(now.Column(column), place.Column(column)) > Tolerance * Tolerance)
                return false;
        }
        return true;
    }
}
