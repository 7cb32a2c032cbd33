/*
 * Fills in the normals, tangents and texture coordinates of the sphere that CreateOctahedron has
 * laid out. Create runs CreateNormals, CreateTangents and FixVertices in that order, then calls
 * Project on each normal. The order matters: the tangents rely on the poles being the first and
 * last four vertices, and FixVertices appends to all the lists.
 */
using System.Numerics;
using static System.MathF;

namespace SrpEngine.SrpFeatures;

// Normals, tangents and texture coordinates.
public static partial class SrpCreateMesh
{
    private const float SeamNudge = 0.0001f;

    /// <summary>
    /// Shifts by one period only, so the input must lie between -1 and 2: -0.25 becomes 0.75, while
    /// 0 and 1 stay.
    /// </summary>
    public static float WrapFloat(float value) => value < 0f ? value + 1f : value > 1f ? value - 1f : value;

    private static void CreateNormals(MeshData data)
    {
        for (var i = 0; i < data.Vertices.Count; i++)
            data.Vertices[i] = data.Vertices[i].Normalized();
        // On a unit sphere around the origin, a point is its own normal.
        data.Normals.AddRange(data.Vertices);
    }

    private static void CreateTangents(MeshData data)
    {
        foreach (var vertex in data.Vertices)
            data.Tangents.Add(new Vector4(new Vector3(-vertex.Z, 0f, vertex.X).Normalized(), -1f));
        // A pole has no horizontal direction to derive a tangent from, so each of its vertices
        // takes that of the middle of its side. Side 0 runs from +Z to -X, and its middle (-1, 0,
        // 1) gives (-1, 0, -1).
        ReadOnlySpan<Vector3> atPoles = [new(-1f, 0f, -1f), new(1f, 0f, -1f), new(1f, 0f, 1f), new(-1f, 0f, 1f)];
        for (var side = 0; side < Sides; side++)
            data.Tangents[side] = data.Tangents[^(Sides - side)] = new Vector4(atPoles[side].Normalized(), -1f);
    }

    // A corner on a coordinate plane gets a vertex of its own, whose normal leans into its triangle and so maps to that side of a seam.
    private static void FixVertices(MeshData data)
    {
        for (var corner = 0; corner < data.Triangles.Count; corner++)
        {
            var index = data.Triangles[corner];
            var vertex = data.Vertices[index];
            if (vertex.X != 0f && vertex.Y != 0f && vertex.Z != 0f)
                continue;
            var first = corner - corner % 3;
            // For corner 4, first is 3 and the neighbours are corners 5 and 3. A neighbour that
            // was already replaced kept its position, so the sum of the edges still holds.
            var inwards = data.Vertices[data.Triangles[first + (corner + 1) % 3]] - vertex + (data.Vertices[data.Triangles[first + (corner + 2) % 3]] - vertex);
            data.Triangles[corner] = data.Vertices.Count;
            data.Vertices.Add(vertex);
            // In Sphere mode on the +Z meridian, an X of 0.0001 maps to a U near 1, and -0.0001 to
            // a U near 0.
            data.Normals.Add(vertex + new Vector3(Sign(inwards.X), Sign(inwards.Y), Sign(inwards.Z)) * SeamNudge);
            data.Tangents.Add(data.Tangents[index]);
        }
    }

    private static Vector2 Project(Vector3 normal, UVMode mode)
    {
        var (x, y, z) = (normal.X, normal.Y, normal.Z);
        var around = Atan2(x, z) / -Tau;
        // The clamp keeps Asin from NaN if a nudged normal exceeds 1. DomeDouble puts the upper
        // hemisphere in the texture's right half: straight up has a U near 0.75, straight down
        // near 0.25.
        var uv = mode switch
        {
            UVMode.Sphere => new Vector2(around, Asin(Math.Clamp(y, -1f, 1f)) / PI + 0.5f),
            UVMode.Panorama => new Vector2(around, Maths.Clamp01(y)),
            UVMode.PanoramaMirrorDown => new Vector2(around, Abs(y)),
            UVMode.Dome => Azimuthal(x, z, Max(y, 0f), PI),
            UVMode.DomeMirrorDown => Azimuthal(x, z, Abs(y), PI),
            UVMode.DomeDouble => (Azimuthal(x, z, Abs(y), PI) + (y >= 0f ? Vector2.UnitX : Vector2.Zero)) * new Vector2(0.5f, 1f),
            UVMode.FishEyeMirrored => Azimuthal(x, y, Abs(z), PI),
            UVMode.FishEye360 => Azimuthal(x, y, z, Tau),
            _ => throw new ArgumentException($"Invalid uv mode: {mode}"),
        };
        return new Vector2(WrapFloat(uv.X), WrapFloat(uv.Y));
    }

    // The azimuthal equidistant projection, whose width spans the field of view.
    private static Vector2 Azimuthal(float right, float up, float axial, float fieldOfView)
    {
        // The angle from the axis as a share of the field of view: 0 lands in the centre, and a
        // right angle in a field of PI gives 0.5, the edge.
        var radius = Atan2(Sqrt(right * right + up * up), axial) / fieldOfView;
        var (sin, cos) = SinCos(Atan2(up, right));
        return new Vector2(radius * cos + 0.5f, radius * sin + 0.5f);
    }
}
