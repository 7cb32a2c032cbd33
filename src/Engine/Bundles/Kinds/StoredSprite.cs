using System.Numerics;

namespace Engine;

/// <summary>A sprite as a bundle stores it.</summary>
[Saved]
internal sealed class StoredSprite
{
    /// <summary>The asset name of the sprite's own image, or of the atlas that it was packed into.</summary>
    public string Texture = "";

    /// <summary>In texels from the bottom left.</summary>
    public Rect Rect;

    public Vector4 Border;
    public Vector2 Pivot;
    public float PixelsPerUnit;
}
