using System.Numerics;

namespace Engine;

/// <summary>A character as drawn at one size: lengths in whole font pixels, y up from the baseline.</summary>
/// <param name="Advance">How far the next character begins to the right, as a fraction of the font size, which is the same at every size.</param>
/// <param name="Left">From the pen to the left edge of the drawn box.</param>
/// <param name="Top">From the baseline to the upper edge.</param>
/// <param name="Width">Width of the box; 0 for characters that draw nothing.</param>
/// <param name="Height">Height of the box.</param>
/// <param name="UvMin">The box's lower left corner in the font's texture.</param>
/// <param name="UvMax">The upper right corner.</param>
public readonly record struct Glyph(float Advance, int Left, int Top, int Width, int Height, Vector2 UvMin, Vector2 UvMax)
{
    /// <summary>Whether it is drawn in colours of its own, as emoji are, and not in that of the text.</summary>
    public bool IsColored { get; init; }

    /// <summary>The height of what is drawn. The box of a thin character has a clear row above and below it.</summary>
    public int InkHeight { get; init; }

    /// <summary>The same texels in a larger box.</summary>
    internal Glyph Magnified(float scale) => this with
    {
        Left = Maths.RoundToInt(Left * scale),
        Top = Maths.RoundToInt(Top * scale),
        Width = Maths.RoundToInt(Width * scale),
        Height = Maths.RoundToInt(Height * scale),
        InkHeight = Maths.RoundToInt(InkHeight * scale),
    };

    /// <summary>A mark over or under a letter that begins at the same place.</summary>
    internal Glyph CenteredOver(in Glyph letter) => this with { Left = letter.Left + (letter.Width - Width) / 2 };
}
