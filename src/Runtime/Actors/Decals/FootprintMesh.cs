using System.Numerics;

namespace Brennik;

/// <summary>A ring buffer of footprints in one mesh. The shader fades them by the times in the second UV set, so a frame costs nothing.</summary>
[Requires(typeof(MeshRenderer))]
public sealed class FootprintMesh : Behaviour
{
    private Mesh? mesh;
    private Vector3[] vertices = [];
    private Vector3[] normals = [];
    private Vector2[] uvs = [];

    /// <summary>The end time since the scene was loaded, and the length of the fade.</summary>
    private Vector2[] times = [];
    private int[] triangles = [];
    private int footprintIndex;
    private int usedCount;
    private int maxFootprints;

    public void Initialize(int maxCount, Material material)
    {
        ArgumentOutOfRangeException.ThrowIfNegativeOrZero(maxCount);
        maxFootprints = maxCount;
        footprintIndex = usedCount = 0;
        vertices = new Vector3[maxCount * GroundQuads.VerticesPerQuad];
        normals = [.. Enumerable.Repeat(Vector3.UnitY, vertices.Length)];
        uvs = new Vector2[vertices.Length];
        times = new Vector2[vertices.Length];
        triangles = GroundQuads.CreateIndices(maxCount);
        GetComponent<MeshRenderer>()!.SharedMaterial = material;
        mesh = GetComponent<MeshFilter>()!.Mesh;
        mesh.Name = "Footprints Mesh";
    }

    /// <summary>Writes a print over the oldest one.</summary>
    public void AddFootprint(Vector3 pos, Vector3 fwd, Vector3 rht, Footprint footprint)
    {
        if (mesh == null)
            throw new InvalidOperationException("The footprint mesh isn't initialised.");
        GroundQuads.WriteCorners(vertices, footprintIndex, pos + Vector3.UnitY * footprint.GroundOffset, fwd, rht, footprint.Size);
        ReadOnlySpan<Vector2> corners = [footprint.UV1, footprint.UV2, footprint.UV3, footprint.UV4];
        corners.CopyTo(GroundQuads.Of(uvs, footprintIndex));
        GroundQuads.Of(times, footprintIndex).Fill(new Vector2(Time.SinceSceneLoad + footprint.Duration, footprint.Fadeout));
        usedCount = Math.Max(usedCount, footprintIndex + 1);
        footprintIndex = (footprintIndex + 1) % maxFootprints;

        mesh.Clear();
        mesh.SetVertices(GroundQuads.First(vertices, usedCount));
        mesh.SetNormals(GroundQuads.First(normals, usedCount));
        mesh.SetUv(0, GroundQuads.First(uvs, usedCount));
        mesh.SetUv(1, GroundQuads.First(times, usedCount));
        mesh.SetTriangles(triangles.AsSpan(0, usedCount * GroundQuads.IndicesPerQuad), subMesh: 0);
        mesh.RecalculateBounds();
    }

    protected override void OnDestroy() => Destroy(mesh);
}
