using System.Numerics;

namespace Engine;

[ScriptType("Engine.UI.HorizontalOverflow")]
public enum HorizontalOverflow { Wrap = 0, Overflow = 1 }

[ScriptType("Engine.UI.VerticalOverflow")]
public enum VerticalOverflow { Truncate = 0, Overflow = 1 }

/// <summary>How a <see cref="TextGenerator"/> lays text out.</summary>
public record struct TextSettings
{
    public TextSettings()
    {
    }

    public Font? Font { get; set; }

    /// <summary>In the units of the rectangle; glyphs have this size times <see cref="ScaleFactor"/> in font pixels.</summary>
    public int FontSize { get; set; } = 14;

    public FontStyle Style { get; set; }

    /// <summary>Font pixels in one unit. It doesn't change where lines end.</summary>
    public float ScaleFactor { get; set; } = 1f;

    public Color Color { get; set; } = Color.White;

    public Alignment Alignment { get; set; }

    /// <summary>The origin of all positions, as fractions of the rectangle's size.</summary>
    public Vector2 Pivot { get; set; }

    /// <summary>Width and height of the rectangle in units.</summary>
    public Vector2 Size { get; set; }

    /// <summary>The distance between lines, as a multiple of the line height.</summary>
    public float LineSpacing { get; set; } = 1f;

    public HorizontalOverflow HorizontalOverflow { get; set; }

    public VerticalOverflow VerticalOverflow { get; set; }

    /// <summary>For chat markup, which has no other spaces, and a % in place of each inline emoji: lines may end at both.</summary>
    public bool IsChatMarkup { get; set; }

    /// <summary>Whether tags in the text change size, style and colour.</summary>
    public bool RichText { get; set; } = true;

    /// <summary>
    /// True makes a quad for every UTF-16 unit, also for line feeds and tags, so that quad and text have the same index.
    /// False leaves out tabs, line feeds and tags.
    /// </summary>
    public bool QuadPerCharacter { get; set; } = true;
}
