/*
 * Builds a unit sphere mesh for a chosen texture layout, and separately intersects rays with
 * spheres. Create has CreateOctahedron lay rings of points on the flat faces of an octahedron and
 * join them with strips of triangles. CreateNormals then pushes the points out to the sphere, and
 * tangents, seam vertices and texture coordinates follow. One MeshData carries the growing lists
 * through these steps until they are copied into the mesh.
 */
using System.Numerics;

namespace SrpEngine.SrpFeatures;

/// <summary>Builds unit spheres from subdivided octahedra.</summary>
public static partial class SrpCreateMesh
{
    private const int MaxSubdivisions = 6;
    private const int Sides = 4;

    /// <summary>
    /// Where each side of a ring ends, starting from +Z. Ending on +Z closes the ring, and the
    /// order must match the pole tangents in CreateTangents.
    /// </summary>
    private static readonly Vector3[] directions = [-Vector3.UnitX, -Vector3.UnitZ, Vector3.UnitX, Vector3.UnitZ];

    /// <summary>A sphere of 8 triangles times 4 for each of up to 6 subdivisions, named after its layout.</summary>
    public static Mesh Create(string name, int resolution, UVMode uvMode)
    {
        if (resolution < 0)
            Log.Warning("Sphere subdivisions increased to minimum, which is 0.");
        if (resolution > MaxSubdivisions)
            Log.Warning("Sphere subdivisions decreased to maximum, which is 6.");
        var data = new MeshData();
        // Each subdivision doubles the rings: 2 gives 4 from pole to equator, and 8 * 4 * 4 = 128
        // triangles.
        CreateOctahedron(data, 1 << Math.Clamp(resolution, 0, MaxSubdivisions));
        CreateNormals(data);
        CreateTangents(data);
        FixVertices(data);
        // Projects the normals, not the positions, because FixVertices separates the sides of a
        // seam only in the normals.
        var uv = data.Normals.Select(normal => Project(normal, uvMode)).ToArray();
        var mesh = new Mesh { Name = name + uvMode };
        mesh.SetVertices([.. data.Vertices]);
        mesh.SetNormals([.. data.Normals]);
        mesh.SetTangents([.. data.Tangents]);
        mesh.SetUv(0, uv);
        mesh.SetTriangles([.. data.Triangles], 0);
        mesh.RecalculateBounds();
        return mesh;
    }

    /// <summary>Where a ray enters a sphere and how far it runs inside; the sphere is its centre, and its squared radius in w.</summary>
    public static bool RaySphereIntersect(Vector3 rayOrigin, Vector3 rayDir, float rayLength, Vector4 spherePosition, out float intersectAmount, out float distanceToSphere)
    {
        var offset = rayOrigin - spherePosition.Xyz();
        var along = Vector3.Dot(rayDir, offset);
        // This needs a rayDir of length 1. From 5 units in front of the centre of a sphere of
        // radius 1, along is -5 and halfChord 1, so the ray enters at 4 and leaves at 6. A miss is
        // held at 0, which makes both ends coincide and the result false.
        var halfChord = MathF.Sqrt(MathF.Max(along * along - (offset.LengthSquared() - spherePosition.W), 0f));
        // An origin inside the sphere gives 0. A negative rayLength makes Clamp throw.
        distanceToSphere = Math.Clamp(-along - halfChord, 0f, rayLength);
        intersectAmount = Math.Clamp(halfChord - along, 0f, rayLength) - distanceToSphere;
        return intersectAmount > 0.0001f;
    }

    // Rings from the bottom up; each pole has a vertex for each side.
    private static void CreateOctahedron(MeshData data, int rings)
    {
        data.Vertices.AddRange(Enumerable.Repeat(-Vector3.UnitY, Sides));
        var below = 0;
        for (var ring = 1; ring < 2 * rings; ring++)
        {
            var isLower = ring <= rings;
            // The segments on each side: with 4 rings they grow from 1 to 4 at the equator and
            // fall back to 1. A ring has 4 * steps + 1 vertices, as its first and last share a
            // place.
            var steps = isLower ? ring : 2 * rings - ring;
            var pole = isLower ? -Vector3.UnitY : Vector3.UnitY;
            var ringStart = data.Vertices.Count;
            var from = Vector3.Lerp(pole, Vector3.UnitZ, (float)steps / rings);
            data.Vertices.Add(from);
            foreach (var direction in directions)
            {
                var to = Vector3.Lerp(pole, direction, (float)steps / rings);
                // The strip is indexed before its vertices exist: Vertices.Count will be the first
                // new one, and the one before it is the corner shared with the previous side.
                if (isLower)
                    CreateLowerStrip(steps, data.Vertices.Count, below, data.Triangles);
                else
                    CreateUpperStrip(steps, data.Vertices.Count, below, data.Triangles);
                for (var step = 1; step <= steps; step++)
                    data.Vertices.Add(Vector3.Lerp(from, to, (float)step / steps));
                // Moves on to the next side of the ring below, which has one segment fewer per
                // side in the lower half and one more in the upper. Ring 1 stands on single pole
                // vertices, hence the minimum of 1.
                below += isLower ? Math.Max(steps - 1, 1) : steps + 1;
                from = to;
            }
            below = ringStart;
        }
        for (var side = 0; side < Sides; side++)
        {
            // Count is read before the Add, so it is the index of the pole vertex that this side
            // is about to get.
            data.Triangles.AddRange(below + side, data.Vertices.Count, below + side + 1);
            data.Vertices.Add(Vector3.UnitY);
        }
    }

    private static void CreateLowerStrip(int steps, int top, int bottom, List<int> triangles)
    {
        for (var i = 0; i < steps - 1; i++)
            triangles.AddRange(bottom + i, top + i - 1, top + i, bottom + i, top + i, bottom + i + 1);
        // The upper edge has one segment more than the lower, and this triangle takes it up. With
        // 1 step it is the only one.
        triangles.AddRange(bottom + steps - 1, top + steps - 2, top + steps - 1);
    }

    private static void CreateUpperStrip(int steps, int top, int bottom, List<int> triangles)
    {
        // Here the lower edge is the longer one, so the odd triangle stands on it, for 2 * steps +
        // 1 in all.
        triangles.AddRange(bottom, top - 1, bottom + 1);
        for (var i = 1; i <= steps; i++)
            triangles.AddRange(top + i - 2, top + i - 1, bottom + i, bottom + i, top + i - 1, bottom + i + 1);
    }

    /// <summary>
    /// Vertices, Normals and Tangents correspond by index, so a step that appends to one after they
    /// are filled must append to all three.
    /// </summary>
    private sealed class MeshData
    {
        public List<int> Triangles { get; } = [];

        public List<Vector3> Vertices { get; } = [];

        public List<Vector3> Normals { get; } = [];

        public List<Vector4> Tangents { get; } = [];
    }
}
