using System.Numerics;
using System.Text.RegularExpressions;

namespace Brennik;

/// <summary>Letter spacing that keeps the alignment of each line and passes over rich-text tags.</summary>
public sealed partial class UILetterSpacing : GlyphEffect
{
    private const string RegexTags = "<b>|</b>|<i>|</i>|<size=.*?>|</size>|<color=.*?>|</color>|<material=.*?>|</material>";

    /// <summary>The extra gap between characters, as a fraction of the font size: 0.1 is a tenth of it.</summary>
    [Saved] private float spacing;

    /// <inheritdoc cref="spacing"/>
    public float Spacing { get => spacing; set => SetAndRebuild(ref spacing, value); }

    [GeneratedRegex(RegexTags)]
    private static partial Regex Tags { get; }

    protected override List<UiVertex> Modify(List<UiVertex> verts, Text text)
    {
        var lines = text.Generator.Lines;
        var content = text.Content.AsSpan();
        var shown = Math.Min(content.Length, text.Generator.VisibleCharacterCount);
        for (var i = 0; i < lines.Length && lines[i].Start < shown; i++)
        {
            var end = i + 1 < lines.Length ? Math.Min(lines[i + 1].Start, shown) : shown;
            SpaceLine(verts, text, content[lines[i].Start..end], lines[i].Start);
        }
        return verts;
    }

    private void SpaceLine(List<UiVertex> verts, Text text, ReadOnlySpan<char> line, int firstGlyph)
    {
        var taggedPart = text.RichText ? line : [];
        // A space or line feed at the end hangs over the edge and takes no part in the alignment.
        var gaps = line.Length - (line[^1] is ' ' or '\n' ? 2 : 1);
        foreach (var tag in Tags.EnumerateMatches(taggedPart))
            gaps -= tag.Length;
        gaps -= CountJoined(text, firstGlyph, line.Length);
        var step = spacing * text.FontSize;
        var offset = -step * text.Alignment.HorizontalFraction() * gaps;

        var next = 0;
        foreach (var tag in Tags.EnumerateMatches(taggedPart))
        {
            MoveUpTo(tag.Index);
            next += tag.Length;
        }
        MoveUpTo(line.Length);

        void MoveUpTo(int end)
        {
            for (; next < end; next++)
            {
                TryMoveGlyph(text, verts, firstGlyph + next, new Vector2(offset, 0f));
                if (EndsGlyph(text, firstGlyph + next))
                    offset += step;
            }
        }
    }
}
