using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using System.Text;

namespace Brennik;

// Cutting text into pieces that fit the rows.
public abstract partial class RichTextGroupBase
{
    /// <summary>An open tag is repeated in every piece, so its length is bounded to keep hostile input linear.</summary>
    private const int MaxTagLength = 128;

    private const char NoBreakSpace = '\u00a0';

    /// <summary>A piece never quite fills its row, so that rounding can't push it out.</summary>
    private const float RowSlack = 0.3f;

    private readonly List<(int End, float Width)> lines = [];

    /// <summary>Appends text. The tag that was opened last is closed at each cut and opened again after it.</summary>
    [ScriptMember]
    public void AddText([AllowNull] string text)
    {
        if (string.IsNullOrEmpty(text))
            return;
        var shown = WithoutTags(text);
        // Ordinary spaces at the end of a piece have no width, but these stand between it and what is added next.
        shown = shown.TrimEnd(' ').PadRight(shown.Length, NoBreakSpace);
        var scale = PixelsPerUnit;
        WarnOfMissing(shown, Template, scale);
        if (Maths.IsNear(RowWidth - lastRowWidth, 0f))
            lastRowWidth = 0f;
        var rowWidth = RowWidth - RowSlack;
        TextGenerator.FindLines(shown, Template.GetSettings(default) with { ScaleFactor = scale, RichText = false }, rowWidth - lastRowWidth, rowWidth, lines);

        var piece = new StringBuilder();
        var openTag = "";
        var rest = text.AsSpan();
        var (line, position) = (0, 0);
        while (!rest.IsEmpty)
        {
            if (TryTakeTag(ref rest, out var tag))
            {
                piece.Append(tag);
                openTag = tag is "<>" or [_, '/', ..] ? "" : tag.ToString();
                continue;
            }
            if (position == lines[line].End)
                Cut();
            rest = rest[1..];
            var character = shown[position++];
            if (character != '\n')
            {
                piece.Append(character);
                continue;
            }
            Cut();
            AddNewLine();
        }
        Emit();

        void Cut()
        {
            if (openTag.Length > 0)
                piece.Append("</").Append(openTag, 1, openTag.AsSpan().IndexOfAny('=', '>') - 1).Append('>');
            Emit();
            piece.Clear().Append(openTag);
            lastRowWidth = 0f;
            line++;
        }

        void Emit()
        {
            if (line < lines.Count && lines[line].Width > 0f)
                AddTextObject(piece.ToString(), lines[line].Width);
        }
    }

    private static string WithoutTags(string text)
    {
        if (!text.Contains('<'))
            return text;
        var shown = new StringBuilder(text.Length);
        var rest = text.AsSpan();
        while (!rest.IsEmpty)
        {
            if (TryTakeTag(ref rest, out _))
                continue;
            shown.Append(rest[0]);
            rest = rest[1..];
        }
        return shown.ToString();
    }

    /// <summary>Removes a tag from the start of the text. An opening bracket without a closing one is an ordinary character.</summary>
    private static bool TryTakeTag(ref ReadOnlySpan<char> rest, out ReadOnlySpan<char> tag)
    {
        var length = rest is ['<', not StringUtil.WordJoiner, ..] ? rest[..Math.Min(rest.Length, MaxTagLength)].IndexOf('>') + 1 : 0;
        tag = rest[..length];
        rest = rest[length..];
        return length > 0;
    }

    private static void WarnOfMissing(string shown, Text style, float pixelsPerUnit)
    {
        foreach (var rune in shown.EnumerateRunes())
        {
            // Joiners and selectors shape what stands beside them, and have no glyphs.
            if (Rune.GetUnicodeCategory(rune) is not (UnicodeCategory.Control or UnicodeCategory.Format or UnicodeCategory.NonSpacingMark)
                && !style.UsedFont.TryGetGlyph(rune.Value, Maths.RoundToInt(style.FontSize * pixelsPerUnit), style.FontStyle, out _))
                Log.Warning($"Can not get character info: {rune}, {style.UsedFont.Name}");
        }
    }
}
