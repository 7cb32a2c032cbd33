using System.Globalization;
using System.Runtime.InteropServices;
using System.Text;

namespace Engine;

/// <summary>
/// The glyphs and lines of a text. All lengths are in the units of the rectangle and none is rounded to pixels, so a text has the same
/// lines at every scale. Other lines of the same text cost no new look-up of its glyphs.
/// </summary>
internal sealed class TextLayout
{
    /// <summary>Slack for the height of a rectangle that was sized to fit a text, in units.</summary>
    public const float Tolerance = 0.25f;

    /// <summary>How far a line may reach over the edge, as a fraction of the font size: about the clear space beside a letter.</summary>
    private const float Overhang = 0.1f;

    private const int SpacesInTab = 4;

    /// <summary>Shows only where a line ends at it.</summary>
    private const char SoftHyphen = '\u00ad';

    /// <summary>What is as wide as a Chinese character in Chinese text, and narrow elsewhere.</summary>
    private const string OfTwoWidths = "§±·×÷‐‘’“”†‡•…";

    private static readonly List<TextRun> Runs = [];

    private readonly List<Line> lines = [];
    private Character[] characters = [];
    private Glyph[] glyphs = [];
    private Color?[] colors = [];
    private string text = "";
    private (Font? Font, int Version, int Size, FontStyle Style, float Scale, bool HasTags) look;
    private bool hasColors;
    private bool isChat;
    private bool isMostlyWide;

    /// <summary>What lines are made of. It is apart from what is drawn, so that long texts take little memory to go through.</summary>
    internal struct Character
    {
        /// <summary>How far the next character begins to the right.</summary>
        public float Advance;

        public int FontSize;
        public bool IsTag;

        /// <summary>Whether it belongs to the same grapheme cluster as the character before it.</summary>
        public bool IsJoined;
    }

    /// <param name="Start">Index of the first character.</param>
    /// <param name="End">Index behind the last one, which may be a line feed.</param>
    /// <param name="Width">Without spaces at the end.</param>
    /// <param name="Top">From the top of the text down to the top of the line.</param>
    /// <param name="Height">Of the tallest font size in the line.</param>
    /// <param name="Ascent">From the line's top to its baseline.</param>
    internal readonly record struct Line(int Start, int End, float Width, float Top, float Height, float Ascent);

    public ReadOnlySpan<Character> Characters => characters;

    public ReadOnlySpan<Glyph> Glyphs => glyphs;

    /// <summary>The colours that tags give; empty if none does.</summary>
    public ReadOnlySpan<Color?> Colors => hasColors ? colors : [];

    public ReadOnlySpan<Line> Lines => CollectionsMarshal.AsSpan(lines);

    private Font Font => look.Font!;

    /// <summary>Sets what is laid out. The size of the rectangle and everything else about lines doesn't count here.</summary>
    public void SetText(string newText, in TextSettings settings)
    {
        isChat = settings.IsChatMarkup;
        var newLook = (settings.Font, settings.Font!.Version, settings.FontSize, settings.Style, settings.ScaleFactor, settings.RichText);
        if (text == newText && look == newLook)
            return;
        (text, look) = (newText, newLook);
        if (characters.Length < text.Length)
        {
            characters = new Character[Math.Max(text.Length, characters.Length * 2)];
            glyphs = new Glyph[characters.Length];
        }
        Markup.Split(text, settings.FontSize, settings.Style, settings.RichText, Runs);
        isMostlyWide = text.AsSpan().ContainsAny(OfTwoWidths) && IsMostlyWide(string.Concat(Runs.Select(run => run.IsTag ? "" : text[run.Start..run.End])));
        hasColors = Runs.Exists(static run => run.Color.HasValue);
        if (hasColors && colors.Length < text.Length)
            colors = new Color?[characters.Length];
        // Where Latin letters stood last in the run, which is quicker than a look-up in the font.
        Span<int> known = stackalloc int['~' + 1];
        foreach (var run in Runs)
        {
            if (hasColors)
                colors.AsSpan(run.Start, run.End - run.Start).Fill(run.Color);
            var character = new Character { FontSize = Math.Min(run.FontSize, Font.MaxSize), IsTag = run.IsTag };
            if (run.IsTag)
            {
                glyphs.AsSpan(run.Start, run.End - run.Start).Clear();
                characters.AsSpan(run.Start, run.End - run.Start).Fill(character);
                continue;
            }
            var pixels = PixelsOf(character.FontSize);
            known.Fill(-1);
            for (int i = run.Start, length; i < run.End; i += length)
            {
                length = GraphemeClusters.LengthAt(text, i, run.End);
                var isLatin = length == 1 && text[i] < known.Length;
                if (isLatin && known[text[i]] is >= 0 and var same)
                    (characters[i], glyphs[i]) = (characters[same], glyphs[same]);
                else
                    MeasureCluster(i, length, run.Style, pixels, character);
                if (isLatin)
                    known[text[i]] = i;
            }
        }
    }

    /// <param name="width">The available line width.</param>
    /// <param name="spacing">The distance between lines, as a multiple of the line height.</param>
    public void Break(float width, float spacing)
    {
        lines.Clear();
        for (var i = text.IndexOf(SoftHyphen); i >= 0; i = text.IndexOf(SoftHyphen, i + 1))
            (glyphs[i], characters[i].Advance) = (default, 0f);
        var top = 0f;
        var start = 0;
        while (true)
        {
            var end = EndOfLine(start, width + Overhang * look.Size);
            if (end < text.Length && text[end - 1] == SoftHyphen)
                SetGlyph(end - 1, "-", PixelsOf(characters[end - 1].FontSize), look.Style);
            var line = MeasureLine(start, end, top);
            lines.Add(line);
            // A trailing line feed starts one more, empty line.
            if (end == text.Length && (end == start || text[end - 1] != '\n' || characters[end - 1].IsTag))
                return;
            top += line.Height * spacing;
            start = end;
        }
    }

    /// <summary>Finds the ranges of the measured text that wrapping would split, given that each one found starts a new line.</summary>
    public void FindSplitRanges(float width, List<(int Start, int End)> ranges, List<int> starts)
    {
        var next = 0;
        var lineStart = 0;
        while (next < ranges.Count && lineStart < text.Length)
        {
            lineStart = EndOfLine(lineStart, width + Overhang * look.Size);
            while (next < ranges.Count && ranges[next].End <= lineStart)
                next++;
            if (next < ranges.Count && ranges[next].Start < lineStart)
            {
                lineStart = ranges[next++].Start;
                starts.Add(lineStart);
            }
        }
    }

    /// <summary>How many lines fit into a height; the first one always counts.</summary>
    public int LinesWithin(float height)
    {
        var count = lines.Count;
        while (count > 1 && HeightOf(count) > height + Tolerance)
            count--;
        return count;
    }

    public float HeightOf(int lineCount) => lineCount == 0 ? 0 : lines[lineCount - 1].Top + lines[lineCount - 1].Height;

    /// <summary>Whether a text is Chinese or Japanese, apart from some words of other languages.</summary>
    private static bool IsMostlyWide(string text)
    {
        // Only Chinese has two ellipses in a row, also where nobody says a word.
        var wide = text.Contains("……") ? 1 : 0;
        var words = 0;
        for (var i = 0; i < text.Length; i++)
        {
            if (text[i] is < '가' or > '힣' && LineBreaks.IsWide(text[i]))
                wide++;
            else if (char.IsLetter(text[i]) && (i == 0 || !char.IsLetter(text[i - 1])))
                words++;
        }
        return wide > 0 && wide >= words;
    }

    private bool IsSpace(char c) => c is ' ' or '\t' || (isChat && c == '\u00a0');

    /// <summary>Whether a character has two widths and shows the smaller one.</summary>
    private bool IsNarrow(int index) => text[index] > '~' && OfTwoWidths.Contains(text[index])
        // An apostrophe is narrow in Chinese text too.
        && (!isMostlyWide || text.AsSpan(Math.Max(index - 1, 0)) is [>= 'A' and <= 'ɏ', '’', >= 'A' and <= 'ɏ' and not '×', ..]);

    private void MeasureCluster(int start, int length, FontStyle style, int pixels, in Character character)
    {
        characters[start] = character;
        var cluster = length == 1 && IsNarrow(start) ? [text[start], Font.NarrowSelector] : text.AsSpan(start, length);
        var isFound = SetGlyph(start, cluster, pixels, style);
        if (length == 1)
            return;
        // The first character shows the whole cluster.
        characters.AsSpan(start + 1, length - 1).Fill(character with { IsJoined = true });
        glyphs.AsSpan(start + 1, length - 1).Clear();
        if (!isFound)
            MeasureParts(start, start + length, pixels, style);
    }

    /// <summary>Centres marks over a letter that has no font in common with them, or to which no font attaches them.</summary>
    private void MeasureParts(int start, int end, int pixels, FontStyle style)
    {
        var previous = start;
        for (int i = start, length; i < end; i += length)
        {
            Rune.DecodeFromUtf16(text.AsSpan(i, end - i), out var part, out length);
            SetGlyph(i, text.AsSpan(i, length), pixels, style);
            if (i > start && Rune.GetUnicodeCategory(part) is UnicodeCategory.NonSpacingMark or UnicodeCategory.EnclosingMark)
            {
                // Both begin at the same place, so the way to the next character follows the last mark.
                glyphs[i] = glyphs[i].CenteredOver(glyphs[previous]);
                (characters[i].Advance, characters[previous].Advance) = (characters[previous].Advance, 0f);
            }
            previous = i;
        }
    }

    private int PixelsOf(int fontSize) => Math.Max(Maths.RoundToInt(fontSize * look.Scale), 1);

    private bool SetGlyph(int index, ReadOnlySpan<char> cluster, int pixels, FontStyle style)
    {
        var isFound = TryGetGlyph(cluster, pixels, style, out glyphs[index]);
        characters[index].Advance = glyphs[index].Advance * characters[index].FontSize;
        return isFound;
    }

    private bool TryGetGlyph(ReadOnlySpan<char> text, int size, FontStyle style, out Glyph glyph)
    {
        switch (text)
        {
            case ['\t']:
                Font.TryGetGlyph(' ', size, style, out var space);
                glyph = space with { Advance = space.Advance * SpacesInTab };
                return true;
            case [< ' ' or '\u007f' or SoftHyphen or >= '\u200b' and <= '\u200f' or >= '\u202a' and <= '\u202e' or >= '\u2060' and <= '\u206f' or '\ufe0e' or '\ufe0f' or '\ufeff']:
                glyph = default;
                return true;
            // Strokes through a letter and signs around it, which fonts don't attach to letters.
            case [_, .., >= '\u0334' and <= '\u0338' or '\u0488' or '\u0489' or >= '\u20dd' and <= '\u20e0']:
                glyph = default;
                return false;
            default:
                return Font.TryGetGlyph(text, size, style, out glyph);
        }
    }

    /// <summary>Finds where lines end, if the first has less room than the others.</summary>
    public void FindLines(float firstWidth, float width, List<(int End, float Width)> found)
    {
        var start = 0;
        while (start < text.Length)
        {
            var isFirst = found.Count == 0;
            var end = EndOfLine(start, isFirst ? firstWidth : width, mayStayEmpty: isFirst && firstWidth < width);
            found.Add((end, MeasureLine(start, end, 0).Width));
            start = end;
        }
    }

    private int EndOfLine(int start, float width, bool mayStayEmpty = false)
    {
        var x = 0f;
        var breakAt = -1;
        var isEmpty = true;
        var (previous, before) = ('\0', '\0');
        var clusterStart = start;
        for (var i = start; i < text.Length; i++)
        {
            var c = text[i];
            ref readonly var character = ref characters[i];
            if (character.IsTag)
                continue;
            if (c == '\n')
                return i + 1;
            if (!character.IsJoined)
            {
                clusterStart = i;
                // A hyphen is about a third as wide as the font is high.
                var hasRoom = before != SoftHyphen || x + character.FontSize / 3f <= width;
                if (before != '\0' && hasRoom && (isChat ? LineBreaks.IsAllowedInChat(previous, before, c) : LineBreaks.IsAllowed(previous, before, c)))
                    breakAt = i;
            }
            (previous, before) = (before, c);
            x += character.Advance;
            // Spaces may hang over the edge.
            if (IsSpace(c))
                continue;
            if (x > width && (mayStayEmpty || (!isEmpty && clusterStart > start)))
                return breakAt > start ? breakAt : mayStayEmpty ? start : clusterStart;
            isEmpty = false;
        }
        return text.Length;
    }

    private Line MeasureLine(int start, int end, float top)
    {
        float x = 0f, width = 0f, ascent = 0f, descent = 0f;
        var measuredSize = 0;
        var isWrapped = end > start && end < text.Length && text[end - 1] != '\n';
        for (var i = start; i < end; i++)
        {
            ref readonly var character = ref characters[i];
            if (character.IsTag)
                continue;
            x += character.Advance;
            // A no-break space at the end of the text keeps its distance from what follows.
            if (text[i] is not (' ' or '\t' or '\n') && !(isWrapped && IsSpace(text[i])))
                width = x;
            if (character.FontSize != measuredSize)
                Fit(measuredSize = character.FontSize);
        }
        if (measuredSize == 0)
            Fit(look.Size);
        return new Line(start, end, width, top, ascent + descent, ascent);

        void Fit(int size)
        {
            ascent = MathF.Max(ascent, Font.Ascent(size));
            descent = MathF.Max(descent, Font.Descent(size));
        }
    }
}
