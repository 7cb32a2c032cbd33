using System.Numerics;

namespace Packer.Tests;

public sealed class MeshSimplifierTests : PackerTest
{
    /// <summary>A road with a marking, whose triangles all look up one point of a palette each.</summary>
    [Fact]
    public void Colours_from_a_palette_stay_in_their_place()
    {
        const int size = 12;
        var (vertices, uv) = (new List<Vector3>(), new List<Vector2>());
        for (var i = 0; i < size * size; i++)
        {
            var (x, z) = (i % size, i / size);
            Vector3[] corners = [new(x, 0f, z), new(x, 0f, z + 1), new(x + 1, 0f, z + 1), new(x + 1, 0f, z)];
            foreach (var corner in (ReadOnlySpan<int>)[0, 1, 2, 0, 2, 3])
            {
                vertices.Add(corners[corner]);
                uv.Add(new Vector2(x is 5 or 6 && z is > 2 and < 9 ? 0.8f : 0.2f, 0.5f));
            }
        }
        var road = new Mesh { Vertices = [.. vertices], Uv = [.. uv], Triangles = [.. Enumerable.Range(0, vertices.Count)] };
        road.RecalculateNormals();

        var reduced = new MeshSimplifier(road).Simplify(0.1f, 0.03f);
        Assert.InRange(reduced.Triangles.Length, 6, vertices.Count / 4);
        var marking = 0f;
        foreach (var corners in reduced.Triangles.Chunk(3))
        {
            var colour = Assert.Single(corners.Select(corner => reduced.Uv[corner].X).Distinct());
            var (a, b, c) = (reduced.Vertices[corners[0]], reduced.Vertices[corners[1]], reduced.Vertices[corners[2]]);
            marking += colour == 0.8f ? Vector3.Cross(b - a, c - a).Length() / 2f : 0f;
        }
        Assert.Equal(12f, marking, 0.5f);
    }
}
