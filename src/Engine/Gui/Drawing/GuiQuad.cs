using System.Numerics;

namespace Engine;

/// <summary>One axis-aligned quad of the immediate GUI, in screen pixels from the upper left.</summary>
/// <param name="Bounds">The area that it covers.</param>
/// <param name="Color">Its tint.</param>
/// <param name="Texture">Its texture; null for a rounded rectangle, which fits into any batch.</param>
/// <param name="UvMin">The texture coordinates of the upper left corner; for a rounded rectangle, pixels from its centre.</param>
/// <param name="UvMax">The same for the lower right corner.</param>
internal readonly record struct GuiQuad(Rect Bounds, Color32 Color, Texture? Texture, Vector2 UvMin, Vector2 UvMax)
{
    /// <summary>Half the size of a rounded rectangle before clipping.</summary>
    public Vector2 HalfSize { get; init; }

    public float CornerRadius { get; init; }

    /// <summary>The width of a rounded rectangle's outline; 0 fills it.</summary>
    public float Outline { get; init; }

    /// <summary>The part of the quad inside a rectangle that it overlaps.</summary>
    public GuiQuad ClippedTo(Rect clip)
    {
        var visible = Rect.Intersect(Bounds, clip);
        var uvPerPixel = (UvMax - UvMin) / Bounds.Size;
        return this with
        {
            Bounds = visible,
            UvMin = UvMin + (visible.Min - Bounds.Min) * uvPerPixel,
            UvMax = UvMin + (visible.Max - Bounds.Min) * uvPerPixel,
        };
    }
}
