using System.Numerics;

namespace Packer.Tests;

public sealed class MeshSimplifierTests : PackerTest
{
    private const int Size = 12;

    private static readonly Vector4 Unscaled = new(1f, 1f, 0f, 0f);

    /// <summary>A road with a marking, whose triangles all look up one point of a palette each.</summary>
    [Fact]
    public void Colours_from_a_palette_stay_in_their_place()
    {
        var road = MakeRoad((_, isMarked) => new Vector2(isMarked ? 0.8f : 0.2f, 0.5f));
        var reduced = Reduce(road, new ImageData(2, 1, [40, 40, 40, 255, 255, 255, 255, 255]));
        CheckMarking(reduced, corner => reduced.Uv[corner].X > 0.5f);
    }

    [Fact]
    public void Colours_of_vertices_stay_in_their_place()
    {
        var road = MakeRoad(static (_, _) => Vector2.Zero, static isMarked => isMarked ? Color32.White : new Color32(20, 20, 20, 255));
        var reduced = Reduce(road, image: null);
        CheckMarking(reduced, corner => reduced.Colors[corner * 4] == 255);
    }

    /// <summary>The road is the left half of its texture, the marking lies in the right half.</summary>
    [Fact]
    public void A_texture_with_details_keeps_its_seams()
    {
        var road = MakeRoad(static (place, isMarked) => new Vector2(place.X * 0.45f + (isMarked ? 0.5f : 0f), place.Y));
        var reduced = Reduce(road, MakeImage(static (x, y) => x < 32 ? x * 8 : y * 4));
        CheckMarking(reduced, corner => reduced.Uv[corner].X > reduced.Vertices[corner].X / Size * 0.45f + 0.25f);
    }

    /// <summary>Each square has its own place in one colour of a palette, which is a gradient, or on a board.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Seams_that_do_not_show_are_reduced(bool isPalette)
    {
        var road = MakeRoad((place, _) => isPalette ? new Vector2(0.1f, Scatter(place) * 0.9f) : place * Size / 2f + new Vector2(Scatter(place) * 5f, 0f));
        var reduced = Reduce(road, MakeImage((x, y) => isPalette ? x < 32 ? y * 4 : 255 - y * 4 : 100 + x * y % 7 * 10));
        Assert.InRange(reduced.Triangles.Length, 6, road.Triangles.Length / 8);

        static float Scatter(Vector2 place) => (MathF.Floor(place.X * Size) * 5f + MathF.Floor(place.Y * Size) * 3f) % 7f / 7f;
    }

    /// <summary>As on a pavement whose stones differ a little.</summary>
    [Fact]
    public void Shades_of_a_colour_are_reduced()
    {
        var road = MakeRoad(static (_, _) => Vector2.Zero, static isMarked => isMarked ? new Color32(170, 160, 150, 255) : new Color32(140, 130, 120, 255),
            static (x, z) => (x + z) % 2 == 0);
        Assert.InRange(Reduce(road, image: null).Triangles.Length, 6, road.Triangles.Length / 8);
    }

    private static StoredMesh Reduce(Mesh mesh, ImageData? image) =>
        new MeshSimplifier(mesh, [image is null ? [] : [new SurfaceTexture(image, Unscaled)]]).Simplify(0.1f, 0.03f);

    /// <summary>Squares of two triangles with corners of their own, some of which are a marking.</summary>
    /// <param name="uvOf">The texture coordinates of a place from 0 to 1 on the road or its marking.</param>
    /// <param name="colorOf">The colour of both; null for none.</param>
    /// <param name="isMarkedAt">Which squares are a marking; by default, twelve in the middle.</param>
    private static Mesh MakeRoad(Func<Vector2, bool, Vector2> uvOf, Func<bool, Color32>? colorOf = null, Func<int, int, bool>? isMarkedAt = null)
    {
        var (vertices, uv, colors) = (new List<Vector3>(), new List<Vector2>(), new List<Color32>());
        for (var i = 0; i < Size * Size; i++)
        {
            var (x, z) = (i % Size, i / Size);
            Vector3[] corners = [new(x, 0f, z), new(x, 0f, z + 1), new(x + 1, 0f, z + 1), new(x + 1, 0f, z)];
            var isMarked = isMarkedAt?.Invoke(x, z) ?? (x is 5 or 6 && z is > 2 and < 9);
            foreach (var corner in (ReadOnlySpan<int>)[0, 1, 2, 0, 2, 3])
            {
                vertices.Add(corners[corner]);
                uv.Add(uvOf(new Vector2(corners[corner].X, corners[corner].Z) / Size, isMarked));
                colors.Add(colorOf?.Invoke(isMarked) ?? Color32.White);
            }
        }
        var road = new Mesh { Vertices = [.. vertices], Uv = [.. uv], Triangles = [.. Enumerable.Range(0, vertices.Count)] };
        if (colorOf is not null)
            road.Colors = [.. colors];
        road.RecalculateNormals();
        return road;
    }

    private static ImageData MakeImage(Func<int, int, int> gray)
    {
        const int size = 64;
        var image = new ImageData(size, size, new byte[size * size * 4]);
        for (var i = 0; i < size * size; i++)
            image.Rgba.AsSpan(i * 4, 4).Fill((byte)gray(i % size, i / size));
        return image;
    }

    /// <summary>Each triangle belongs to the road or to the marking, which has kept its area.</summary>
    private static void CheckMarking(StoredMesh reduced, Func<int, bool> isMarked)
    {
        Assert.InRange(reduced.Triangles.Length, 6, Size * Size * 6 / 4);
        var marking = 0f;
        foreach (var corners in reduced.Triangles.Chunk(3))
        {
            var (a, b, c) = (reduced.Vertices[corners[0]], reduced.Vertices[corners[1]], reduced.Vertices[corners[2]]);
            marking += Assert.Single(corners.Select(isMarked).Distinct()) ? Vector3.Cross(b - a, c - a).Length() / 2f : 0f;
        }
        Assert.Equal(12f, marking, 0.5f);
    }
}
