using System.Numerics;

namespace Engine;

/// <summary>Where one character is drawn, in font pixels from the pivot (y up), and what it shows.</summary>
public record struct TextQuad(float Left, float Top, float Width, float Height, Vector2 UvMin, Vector2 UvMax, Color32 Color)
{
    /// <summary>Where the character begins, in font pixels. It isn't rounded, while what is drawn lies on whole ones.</summary>
    public float Start { get; set; }

    /// <summary>Whether the character is one with that before it, as all but the first of an emoji's are.</summary>
    public bool IsJoined { get; init; }
}
