/*
 * Builds a dome from one vertex at the top and 33 rings below it, joined by a fan at the top and
 * by pairs of triangles between rings. Each of the two properties builds its mesh on first use and
 * keeps it, building again only if the mesh is gone. Both share Build, which differs between them
 * only in name, winding and the sign of the normals.
 */
using System.Numerics;

/// <summary>The unit hemisphere of cloud and star domes, whose texture coordinates are an azimuthal equidistant projection.</summary>
public static class QZProceduralMesh
{
    private const int Rings = 33;
    private const int Segments = 48;

    // Each ring repeats its first vertex.
    private const int RingVertices = Segments + 1;

    // In radians: a little below the horizon.
    private const float RimAngle = 1.586663f;

    /// <summary>Seen from inside.</summary>
    [OutlivesRestart] public static Mesh hemisphere => field = field.OrNull() ?? Build("procedurally_created_hemisphere", facesOutwards: false);

    /// <summary>Seen from outside.</summary>
    [OutlivesRestart] public static Mesh hemisphereInv => field = field.OrNull() ?? Build("procedurally_created_inverted_hemisphere", facesOutwards: true);

    private static Mesh Build(string name, bool facesOutwards)
    {
        List<Vector3> positions = [Vector3.UnitY];
        List<Vector2> uvs = [new(0.5f)];
        for (var ring = 1; ring <= Rings; ring++)
        {
            var (radius, height) = MathF.SinCos(ring * RimAngle / Rings);
            for (var point = 0; point < RingVertices; point++)
            {
                // The modulo gives the repeated last vertex exactly the position of the first, so
                // the seam closes without a rounding gap.
                var (sin, cos) = MathF.SinCos(point % Segments * MathF.Tau / Segments);
                positions.Add(new Vector3(radius * cos, height, radius * sin));
                // The distance from the centre grows evenly with the ring: ring 33 lies at 33 / 66
                // = 0.5, the edge of the texture.
                uvs.Add(new Vector2(0.5f) + new Vector2(cos, sin) * ring / (2f * Rings));
            }
        }

        List<int> triangles = [];
        for (var vertex = 2; vertex <= RingVertices; vertex++)
            Add(0, vertex - 1, vertex);
        for (var ring = 1; ring < Rings; ring++)
        {
            for (var segment = 0; segment < Segments; segment++)
            {
                // The vertex at the far end of this segment on the next ring down. For ring 1 and
                // segment 0 it is 51, and the two above it are 2 and 1.
                var corner = ring * RingVertices + 2 + segment;
                Add(corner, corner - RingVertices, corner - RingVertices - 1);
                Add(corner - 1, corner, corner - RingVertices - 1);
            }
        }

        var mesh = new Mesh { Name = name, HideFlags = HideFlags.DontUnload | HideFlags.DontSave };
        mesh.Vertices = [.. positions];
        // On a unit sphere around the origin a position is also its outward normal.
        mesh.Normals = [.. positions.Select(position => facesOutwards ? position : -position)];
        mesh.Uv = [.. uvs];
        mesh.Triangles = [.. triangles];
        mesh.RecalculateBounds();
        return mesh;

        // Swapping the first and last corner reverses the winding, which decides the visible side.
        void Add(int first, int second, int third) => triangles.AddRange(facesOutwards ? third : first, second, facesOutwards ? first : third);
    }
}
