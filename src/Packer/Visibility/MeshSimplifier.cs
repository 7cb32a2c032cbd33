using System.Numerics;
using System.Runtime.InteropServices;

namespace Packer;

/// <summary>Reduces a static mesh by edge collapses, with the meshoptimizer library.</summary>
/// <param name="mesh">The mesh.</param>
/// <param name="textures">What each sub-mesh is drawn with.</param>
/// <param name="isLightmapped">Whether it has baked lighting, by its second texture coordinates.</param>
internal sealed partial class MeshSimplifier(Mesh mesh, IReadOnlyList<IReadOnlyList<SurfaceTexture>> textures, bool isLightmapped = false)
{
    private const int PositionSize = 3 * sizeof(float);

    /// <summary>
    /// The distance of two colours in sRGB, each channel up to 1, from which on they are a border. Ambient occlusion and shades that differ
    /// from stone to stone mostly stay below, and would be seams all over.
    /// </summary>
    private const float ColorTolerance = 0.25f;

    /// <summary>A mesh that covers its texture more often than this repeats it. Up to here, equal halves or wheels may only share their part of it.</summary>
    private const float MostOfUnwrapped = 2f;

    private readonly Vector3[] positions = mesh.Vertices;
    private readonly Vector3[] normals = mesh.Normals;
    private readonly Vector2[] uv = mesh.Uv;
    private readonly Vector2[] lightmapUv = isLightmapped ? mesh.Uv2 : [];
    private readonly Vector4[] colors = Array.ConvertAll(mesh.Colors, static color => color.ToColor().ToSrgb().ToVector());

    /// <param name="fraction">The fraction of the triangles to aim for.</param>
    /// <param name="error">How far the surface may move for that, as a fraction of the mesh's size.</param>
    public StoredMesh Simplify(float fraction, float error)
    {
        var parts = Enumerable.Range(0, mesh.SubMeshCount).Select(part => Simplify(mesh.GetTriangles(part), textures[part], fraction, error)).ToList();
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

    /// <summary>
    /// The library keeps seams, where several vertices share a position. Those of a texture have to stay, or it smears. But models that look
    /// up their colours in a palette, or repeat a material such as wood, are nearly all seams, and most of them don't show.
    /// </summary>
    private int[] Simplify(int[] triangles, IReadOnlyList<SurfaceTexture> textures, float fraction, float error)
    {
        if (uv.Length == 0)
            textures = [];
        var palettes = textures.Where(texture => AreEven(texture, triangles)).ToArray();
        if (textures.All(texture => palettes.Contains(texture) || IsRepeated(texture, triangles)))
        {
            var reduced = Simplify(triangles, (a, b) => Array.TrueForAll(palettes, palette => palette.IsEven(uv[a], uv[b])), fraction, error);
            if (Array.TrueForAll(palettes, palette => AreEven(palette, reduced)))
                return reduced;
        }
        return Simplify(triangles, (a, b) => uv[a].IsNear(uv[b]), fraction, error);
    }

    private bool AreEven(SurfaceTexture texture, int[] triangles) =>
        triangles.Chunk(3).All(corners => texture.IsEven(uv[corners[0]], uv[corners[1]], uv[corners[2]]));

    private bool IsRepeated(SurfaceTexture texture, int[] triangles) =>
        triangles.Chunk(3).Sum(corners => texture.AreaOf(uv[corners[0]], uv[corners[1]], uv[corners[2]])) > MostOfUnwrapped && texture.IsUniform;

    /// <param name="triangles">The vertices of the triangles.</param>
    /// <param name="haveSameTexture">Whether there is no seam of a texture between two vertices in the same position.</param>
    /// <inheritdoc cref="Simplify(float, float)"/>
    private int[] Simplify(int[] triangles, Func<int, int, bool> haveSameTexture, float fraction, float error)
    {
        if (triangles.Length == 0)
            return [];
        // A flat-shaded mesh would be all seams, too, so vertices are welded whatever their normals.
        var welds = new List<List<int>>();
        var weldIndices = new Dictionary<int, int>();
        foreach (var place in triangles.Distinct().GroupBy(vertex => positions[vertex]))
        {
            var first = welds.Count;
            foreach (var vertex in place)
            {
                var index = welds.FindIndex(first, weld => HaveSameColor(weld[0], vertex) && HaveSameLight(weld[0], vertex) && haveSameTexture(weld[0], vertex));
                if (index < 0)
                {
                    index = welds.Count;
                    welds.Add([]);
                }
                welds[index].Add(vertex);
                weldIndices[vertex] = index;
            }
        }
        var welded = Array.ConvertAll(triangles, vertex => weldIndices[vertex]);
        Vector3[] weldPositions = [.. welds.Select(weld => positions[weld[0]])];

        // The library measures the error against the size of what it is given, which is only this sub-mesh.
        var partSize = weldPositions.Aggregate(Vector3.Max) - weldPositions.Aggregate(Vector3.Min);
        var partError = error * Longest(mesh.Bounds.Size) / MathF.Max(Longest(partSize), float.Epsilon);
        var result = new int[welded.Length];
        var count = (int)Simplify(result, welded, (nuint)welded.Length, MemoryMarshal.Cast<Vector3, float>(weldPositions), (nuint)weldPositions.Length,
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
    }

    private bool HaveSameColor(int a, int b) => colors.Length == 0 || Vector4.Distance(colors[a], colors[b]) < ColorTolerance;

    private bool HaveSameLight(int a, int b) => lightmapUv.Length == 0 || lightmapUv[a].IsNear(lightmapUv[b]);

    private static float Longest(Vector3 size) => MathF.Max(size.X, MathF.Max(size.Y, size.Z));
}
