using System.Numerics;
using System.Runtime.InteropServices;

namespace Brennik;

/// <summary>The base of mesh effects that move the glyphs of a text. A plain text has one quad for every character of its string.</summary>
public abstract class GlyphEffect : TriangleStreamEffect
{
    protected sealed override List<UiVertex>? Modify(List<UiVertex> verts)
    {
        if (Graphic is Text text)
            return Modify(verts, text);
        Log.Warning("LetterSpacing: Missing Text component", this);
        return null;
    }

    /// <inheritdoc cref="TriangleStreamEffect.Modify"/>
    protected abstract List<UiVertex>? Modify(List<UiVertex> verts, Text text);

    /// <summary>Whether a gap may follow a character, which is not so inside an emoji.</summary>
    protected static bool EndsGlyph(Text text, int character)
    {
        var quads = text.Generator.Quads;
        return character + 1 >= quads.Length || !quads[character + 1].IsJoined;
    }

    /// <summary>The number of characters that no gap follows.</summary>
    protected static int CountJoined(Text text, int start, int length)
    {
        var count = 0;
        for (var i = start; i < start + length; i++)
            count += EndsGlyph(text, i) ? 0 : 1;
        return count;
    }

    /// <summary>Moves a glyph, on the screen by whole pixels, so that it stays as sharp as it was laid out.</summary>
    /// <returns>False if the stream has no such glyph, as when the text is truncated.</returns>
    protected internal static bool TryMoveGlyph(Graphic? graphic, List<UiVertex> verts, int glyph, Vector2 offset)
    {
        if ((glyph + 1) * VerticesPerQuad > verts.Count)
            return false;
        // In the world, pixels lie anywhere.
        if (graphic is Text { Canvas.RootCanvas.Mode: not CanvasMode.World } text)
            offset = Vector2.Round(offset * text.PixelsPerUnit) / text.PixelsPerUnit;
        var move = new Vector3(offset, 0f);
        foreach (ref var vertex in CollectionsMarshal.AsSpan(verts).Slice(glyph * VerticesPerQuad, VerticesPerQuad))
            vertex.Position += move;
        return true;
    }
}
