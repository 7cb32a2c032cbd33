using System.Numerics;

namespace Engine;

/// <summary>Where one character is drawn, in font pixels from the pivot (y up), and what it shows.</summary>
public record struct TextQuad(float Left, float Top, float Width, float Height, Vector2 UvMin, Vector2 UvMax, Color32 Color)
{
    /// <summary>The corners in the order top left, top right, bottom right, bottom left.</summary>
    public readonly UiVertex Corner(int corner)
    {
        var isRight = corner is 1 or 2;
        var isLow = corner >= 2;
        return new UiVertex
        {
            Position = new Vector3(isRight ? Left + Width : Left, isLow ? Top - Height : Top, 0f),
            Normal = -Vector3.UnitZ,
            Tangent = new Vector4(1f, 0f, 0f, -1f),
            Color = Color,
            Uv0 = new Vector4(isRight ? UvMax.X : UvMin.X, isLow ? UvMin.Y : UvMax.Y, 0f, 0f),
        };
    }
}
