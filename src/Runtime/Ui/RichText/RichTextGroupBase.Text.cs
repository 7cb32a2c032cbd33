using System.Text;

namespace Brennik;

// Cutting text into pieces that fit the rows.
public abstract partial class RichTextGroupBase
{
    /// <summary>An open tag is repeated in every piece, so its length is bounded to keep hostile input linear.</summary>
    private const int MaxTagLength = 128;

    /// <summary>Appends text. The tag that was opened last is closed at each cut and opened again after it.</summary>
    [ScriptMember]
    public void AddText(string text)
    {
        var piece = new StringBuilder();
        var width = 0;
        var openTag = "";
        var rest = text.AsSpan();
        while (!rest.IsEmpty)
        {
            if (TryTakeTag(ref rest, out var tag))
            {
                piece.Append(tag);
                openTag = tag is "<>" or [_, '/', ..] ? "" : tag.ToString();
                continue;
            }
            if (rest[0] == '\n')
            {
                rest = rest[1..];
                Cut();
                AddNewLine();
                continue;
            }
            var advance = TakeCharacter(ref rest, Template, out var character);
            if (Maths.IsNear(FlowLayout.WorkingRowWidth - lastRowWidth, 0f))
                lastRowWidth = 0f;
            if (FlowLayout.WorkingRowWidth - lastRowWidth <= width + advance)
                Cut();
            piece.Append(character);
            width += advance;
        }
        Emit();

        void Cut()
        {
            if (openTag.Length > 0)
                piece.Append("</").Append(openTag, 1, openTag.AsSpan().IndexOfAny('=', '>') - 1).Append('>');
            Emit();
            piece.Clear().Append(openTag);
            width = 0;
            lastRowWidth = 0f;
        }

        void Emit()
        {
            if (width > 0)
                AddTextObject(piece.ToString(), width);
        }
    }

    private static int GetTextBtnWidth(Text label, int margin)
    {
        var width = margin;
        var rest = label.Content.AsSpan();
        while (!rest.IsEmpty)
        {
            if (!TryTakeTag(ref rest, out _))
                width += TakeCharacter(ref rest, label, out _);
        }
        return width;
    }

    /// <summary>Removes a tag from the start of the text. An opening bracket without a closing one is an ordinary character.</summary>
    private static bool TryTakeTag(ref ReadOnlySpan<char> rest, out ReadOnlySpan<char> tag)
    {
        var length = rest[0] == '<' ? rest[..Math.Min(rest.Length, MaxTagLength)].IndexOf('>') + 1 : 0;
        tag = rest[..length];
        rest = rest[length..];
        return length > 0;
    }

    /// <summary>Removes a character, or both halves of a surrogate pair, from the start of the text and returns its advance.</summary>
    private static int TakeCharacter(ref ReadOnlySpan<char> rest, Text style, out ReadOnlySpan<char> character)
    {
        Rune.DecodeFromUtf16(rest, out var rune, out var length);
        character = rest[..length];
        rest = rest[length..];
        if (!style.UsedFont.TryGetGlyph(rune.Value, style.FontSize, style.FontStyle, out var glyph))
            Log.Warning($"Can not get character info: {rune}, {style.UsedFont.Name}");
        return glyph.Advance;
    }
}
