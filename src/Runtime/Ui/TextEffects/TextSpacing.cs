using System.Numerics;
using Brennik;

/// <summary>Widens the letter spacing of a single line: each glyph moves right by one step more than the one before it.</summary>
public sealed class TextSpacing : TriangleStreamEffect
{
    public float _textSpacing = 1f;

    protected override List<UiVertex> Modify(List<UiVertex> verts)
    {
        var glyph = 1;
        while (GlyphEffect.TryMoveGlyph(Graphic, verts, glyph, new Vector2(_textSpacing * glyph, 0f)))
            glyph++;
        return verts;
    }
}
