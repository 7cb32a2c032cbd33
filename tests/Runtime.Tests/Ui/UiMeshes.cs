using System.Numerics;

namespace Runtime.Tests.Ui;

/// <summary>Reads the meshes that graphics submit.</summary>
internal static class UiMeshes
{
    /// <summary>The graphic's up-to-date mesh, three vertices for each triangle.</summary>
    public static UiVertex[] Triangles(this Graphic graphic)
    {
        CanvasPass.Run();
        var item = graphic.CanvasItem;
        return [.. item.Indices.Select(index => item.Vertices[index])];
    }

    public static UiVertex[][] Quads(this Graphic graphic) => [.. graphic.Triangles().Chunk(6)];

    public static Rect Bounds(this UiVertex[] vertices) => UiVertex.BoundsOf(vertices);

    public static void AssertNear(Vector2 expected, Vector2 actual) =>
        Assert.True(Vector2.Distance(expected, actual) < 0.01f, $"Expected {expected}, but got {actual}.");
}
