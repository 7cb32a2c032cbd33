using System.Numerics;

namespace Brennik;

/// <summary>Spreads the characters of a text so that it fills a width, as for labels of different lengths in a form.</summary>
public sealed class UITextExpand : GlyphEffect
{
    /// <summary>The width to fill; 0 or less selects that of the rectangle.</summary>
    [Saved] internal float fitWidth = -1f;

    /// <summary>Indices of characters that get no gap after them; -1 is the last gap of a line.</summary>
    [Saved] internal int[]? skips;

    public bool IsSkip(int index, int length)
    {
        foreach (var skip in skips.AsSpan())
        {
            if ((skip < 0 ? skip + length - 1 : skip) == index)
                return true;
        }
        return false;
    }

    protected override List<UiVertex>? Modify(List<UiVertex> verts, Text text)
    {
        var extra = (fitWidth > 0f ? fitWidth : RectTransform.Rect.Width) - text.PreferredWidth;
        var gaps = text.Content.Length - 1 - (skips?.Length ?? 0);
        gaps -= CountJoined(text, 0, text.Content.Length);
        if (extra < 0f || gaps <= 0)
            return null;
        var step = extra / gaps;
        foreach (var line in text.Content.AsSpan().Split('\n'))
        {
            var (start, length) = line.GetOffsetAndLength(text.Content.Length);
            var offset = -text.Alignment.HorizontalFraction() * step * (length - 1 - CountJoined(text, start, length));
            for (var i = 0; i < length; i++)
            {
                if (!TryMoveGlyph(text, verts, start + i, new Vector2(offset, 0f)))
                    return null;
                if (!IsSkip(i, length) && EndsGlyph(text, start + i))
                    offset += step;
            }
        }
        return verts;
    }
}
