using System.Numerics;

namespace Brennik;

/// <summary>The quad layout of blob shadows and footprints: front left, front right, back left, back right.</summary>
internal static class GroundQuads
{
    public const int VerticesPerQuad = 4;
    public const int IndicesPerQuad = 6;

    /// <param name="size">The width along <paramref name="right"/> and the length along <paramref name="forward"/>.</param>
    public static void WriteCorners(Vector3[] vertices, int quad, Vector3 center, Vector3 forward, Vector3 right, Vector2 size)
    {
        var across = right * (size.X / 2f);
        var along = forward * (size.Y / 2f);
        ReadOnlySpan<Vector3> corners = [center + along - across, center + along + across, center - along - across, center - along + across];
        corners.CopyTo(Of(vertices, quad));
    }

    /// <summary>The four entries of a vertex array that belong to a quad.</summary>
    public static Span<T> Of<T>(T[] values, int quad) => values.AsSpan(quad * VerticesPerQuad, VerticesPerQuad);

    /// <summary>The entries of a vertex array that belong to the first quads.</summary>
    public static Span<T> First<T>(T[] values, int quadCount) => values.AsSpan(0, quadCount * VerticesPerQuad);

    public static int[] CreateIndices(int quadCount)
    {
        ReadOnlySpan<int> pattern = [0, 1, 2, 2, 1, 3];
        var indices = new int[quadCount * IndicesPerQuad];
        for (var i = 0; i < indices.Length; i++)
            indices[i] = i / IndicesPerQuad * VerticesPerQuad + pattern[i % IndicesPerQuad];
        return indices;
    }
}
