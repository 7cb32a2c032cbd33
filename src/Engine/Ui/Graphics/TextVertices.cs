using System.Numerics;

namespace Engine;

/// <summary>Converts laid-out text to UI vertices.</summary>
public static class TextVertices
{
    /// <summary>Writes the four corners, converted from font pixels to local units.</summary>
    public static void GetCorners(this in TextQuad quad, float unitsPerPixel, Span<UiVertex> corners)
    {
        for (var i = 0; i < 4; i++)
        {
            corners[i] = quad.Corner(i);
            corners[i].Position *= unitsPerPixel;
        }
    }

    /// <summary>Corners are ordered top left, top right, bottom right, bottom left.</summary>
    public static UiVertex Corner(this in TextQuad quad, int corner)
    {
        var isRight = corner is 1 or 2;
        var isBottom = corner >= 2;
        return UiVertex.Simple with
        {
            Position = new Vector3(isRight ? quad.Left + quad.Width : quad.Left, isBottom ? quad.Top - quad.Height : quad.Top, 0f),
            Color = quad.Color,
            Uv0 = new Vector4(isRight ? quad.UvMax.X : quad.UvMin.X, isBottom ? quad.UvMin.Y : quad.UvMax.Y, 0f, 0f),
        };
    }
}
