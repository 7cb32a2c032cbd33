using System.Numerics;
using System.Runtime.InteropServices;

namespace Packer;

/// <summary>Reduces a static mesh by edge collapses, with the meshoptimizer library.</summary>
internal sealed partial class MeshSimplifier(Mesh mesh)
{
    private const int PositionSize = 3 * sizeof(float);

    private readonly Vector3[] positions = mesh.Vertices;
    private readonly Vector3[] normals = mesh.Normals;
    private readonly Vector2[] uv = mesh.Uv;

    /// <param name="fraction">The fraction of the triangles to aim for.</param>
    /// <param name="error">How far the surface may move for that, as a fraction of the mesh's size.</param>
    public StoredMesh Simplify(float fraction, float error)
    {
        var parts = Enumerable.Range(0, mesh.SubMeshCount).Select(part => Simplify(mesh.GetTriangles(part), fraction, error)).ToList();
        var kept = parts.SelectMany(part => part).Distinct().ToList();
        var newIndices = kept.Index().ToDictionary(vertex => vertex.Item, vertex => vertex.Index);
        return new StoredMesh
        {
            Vertices = Keep(positions),
            Normals = Keep(normals),
            Tangents = Keep(mesh.Tangents),
            Colors = [.. MemoryMarshal.AsBytes<Color32>(Keep(mesh.Colors))],
            Uv = Keep(uv),
            Uv2 = Keep(mesh.Uv2),
            Triangles = [.. parts.SelectMany(part => part).Select(vertex => newIndices[vertex])],
            Parts = [.. parts.Select(part => part.Length)],
        };

        T[] Keep<T>(T[] channel) => channel.Length == 0 ? [] : [.. kept.Select(vertex => channel[vertex])];
    }

    [LibraryImport("libmeshoptimizer.so.2d", EntryPoint = "meshopt_simplify")]
    private static partial nuint Simplify(
        Span<int> destination, ReadOnlySpan<int> indices, nuint indexCount, ReadOnlySpan<float> positions, nuint vertexCount, nuint stride,
        nuint targetIndexCount, float targetError, uint options, out float resultError);

    /// <summary>The library keeps hard edges and seams, and a flat-shaded mesh is all seams. So it gets the vertices welded by position.</summary>
    private int[] Simplify(int[] triangles, float fraction, float error)
    {
        if (triangles.Length == 0)
            return [];
        // Where triangles only look up their colours, what has another colour is another surface.
        var isPainted = uv.Length > 0 && triangles.Chunk(3).Count(IsPainted) * 2 > triangles.Length / 3;
        var welds = triangles.Distinct().GroupBy(Place).Select(weld => weld.ToArray()).ToArray();
        var weldIndices = welds.Index().ToDictionary(weld => Place(weld.Item[0]), weld => weld.Index);
        var welded = Array.ConvertAll(triangles, vertex => weldIndices[Place(vertex)]);
        var weldPositions = Array.ConvertAll(welds, weld => positions[weld[0]]);

        // The library measures the error against the size of what it is given, which is only this sub-mesh.
        var partSize = weldPositions.Aggregate(Vector3.Max) - weldPositions.Aggregate(Vector3.Min);
        var partError = error * Longest(mesh.Bounds.Size) / MathF.Max(Longest(partSize), float.Epsilon);
        var result = new int[welded.Length];
        var count = (int)Simplify(result, welded, (nuint)welded.Length, MemoryMarshal.Cast<Vector3, float>(weldPositions), (nuint)welds.Length,
            PositionSize, (nuint)(welded.Length * fraction), partError, options: 0, out _);

        // Of the vertices in a weld, a corner takes the one whose normal suits its new face best.
        for (var first = 0; first < count; first += 3)
        {
            var corners = result.AsSpan(first, 3);
            var face = Vector3.Cross(weldPositions[corners[1]] - weldPositions[corners[0]], weldPositions[corners[2]] - weldPositions[corners[0]]);
            foreach (ref var corner in corners)
                corner = welds[corner].MaxBy(vertex => Vector3.Dot(normals[vertex], face));
        }
        return result[..count];

        (Vector3, Vector2) Place(int vertex) => (positions[vertex], isPainted ? uv[vertex] : default);
    }

    /// <summary>Whether a triangle covers no area of its texture.</summary>
    private bool IsPainted(int[] corners)
    {
        var (a, b) = (uv[corners[1]] - uv[corners[0]], uv[corners[2]] - uv[corners[0]]);
        return MathF.Abs(a.X * b.Y - a.Y * b.X) < 1e-6f;
    }

    private static float Longest(Vector3 size) => MathF.Max(size.X, MathF.Max(size.Y, size.Z));
}
