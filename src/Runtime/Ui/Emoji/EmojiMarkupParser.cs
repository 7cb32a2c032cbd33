using System.Globalization;
using System.Text;

namespace EmojiTextSpace;

/// <summary>
/// Expands [key] and [!literal], and turns button, line and flash tags into character attributes; other tags pass through. The input
/// comes from other players, so malformed markup is shown literally and the time is linear in its length.
/// </summary>
internal sealed partial class EmojiMarkupParser
{
    /// <summary>Reserves the space of one emoji cell; its glyph is nearly square.</summary>
    private const char EmojiPlaceholder = '%';

    private const char IndentPlaceholder = '井';
    private const char NoBreakSpace = '\u00a0';

    private readonly StringBuilder output = new();
    private readonly List<(int Start, int End)> longEmoji = [];
    private EmojiTextHandle handle = null!;
    private EmojiTextSetting setting;
    private int buttonDepth, lineDepth, flashDepth;
    private int buttonIndex, lineIndex;

    private MarkupLayers OpenLayers =>
        (buttonDepth > 0 ? MarkupLayers.Button : 0) | (lineDepth > 0 ? MarkupLayers.Underline : 0) | (flashDepth > 0 ? MarkupLayers.Flash : 0);

    public string Parse(string content, in EmojiTextSetting textSetting, Dictionary<string, EmojiInfo> table, EmojiTextHandle target)
    {
        (handle, setting) = (target, textSetting);
        output.Clear();
        longEmoji.Clear();
        buttonDepth = lineDepth = flashDepth = 0;
        buttonIndex = lineIndex = -1;

        handle.FirstLinePaddingLeft = Math.Max(setting.firstLinePaddingLeft, 0);
        for (var i = 0; i < handle.FirstLinePaddingLeft; i++)
            Append(IndentPlaceholder, MarkupLayers.Blank);
        Scan(content, table);

        var parsed = output.ToString();
        NumberQuads(parsed);
        parsed = KeepLongEmojiOnOneLine(parsed);
        setting = default;
        return parsed;
    }

    private void Scan(ReadOnlySpan<char> rest, Dictionary<string, EmojiInfo> table)
    {
        while (!rest.IsEmpty)
        {
            if (!TryReadEnclosed(rest, out var body))
            {
                Append(rest[0], OpenLayers);
                rest = rest[1..];
                continue;
            }
            var token = rest[..(body.Length + 2)];
            rest = rest[token.Length..];
            if (token[0] == '[')
                AppendBracket(token, body, table);
            else if (!TryApplySpanTag(body, ref rest))
                Append(token);
        }
    }

    /// <summary>Reads a tag or bracket at the start of the text. Another opening character before its end makes it literal text.</summary>
    private static bool TryReadEnclosed(ReadOnlySpan<char> text, out ReadOnlySpan<char> body)
    {
        body = default;
        if (text is not ['<' or '[', .. var inside])
            return false;
        var closer = text[0] == '<' ? '>' : ']';
        var end = inside.IndexOfAny(closer, '<', '[');
        if (end < 0 || inside[end] != closer)
            return false;
        body = inside[..end];
        return true;
    }

    // A stray closing tag is dropped without effect on the spans after it.
    private bool TryApplySpanTag(ReadOnlySpan<char> name, ref ReadOnlySpan<char> rest)
    {
        switch (name)
        {
            case "button":
                buttonDepth++;
                buttonIndex = ReadButtonNumber(ref rest);
                return true;
            case "/button":
                buttonDepth = Math.Max(buttonDepth - 1, 0);
                buttonIndex = -1;
                return true;
            case "line":
                lineDepth++;
                lineIndex++;
                return true;
            case "/line":
                lineDepth = Math.Max(lineDepth - 1, 0);
                return true;
            case "flash":
                flashDepth++;
                return true;
            case "/flash":
                flashDepth = Math.Max(flashDepth - 1, 0);
                return true;
            default:
                return false;
        }
    }

    private static int ReadButtonNumber(ref ReadOnlySpan<char> rest)
    {
        if (rest is not ['<', ..] || !TryReadEnclosed(rest, out var digits) || !int.TryParse(digits, CultureInfo.InvariantCulture, out var number))
            return -1;
        rest = rest[(digits.Length + 2)..];
        return number;
    }

    private void AppendBracket(ReadOnlySpan<char> token, ReadOnlySpan<char> key, Dictionary<string, EmojiInfo> table)
    {
        if (key is ['!', ..])
        {
            Append("[");
            Append(token[2..]);
        }
        else if (table.GetAlternateLookup<ReadOnlySpan<char>>().TryGetValue(key, out var info))
        {
            AppendEmoji(info);
        }
        else
        {
            Append(token);
        }
    }

    private void AppendEmoji(in EmojiInfo info)
    {
        var size = setting.text.RichText ? EmojiTextUtil.GetEmojiSize(setting, info) : -1;
        if (size >= 0)
            Append(string.Create(CultureInfo.InvariantCulture, $"<size={size}>"));
        handle.Emoji.Add(info);
        if (info.IsLongEmoji)
            longEmoji.Add((output.Length, output.Length + info.CellCount));
        for (var cell = 0; cell < info.CellCount; cell++)
            Append(EmojiPlaceholder, (OpenLayers & ~MarkupLayers.Underline) | MarkupLayers.Emoji);
        if (size >= 0)
            Append("</size>");
    }

    private void Append(ReadOnlySpan<char> text)
    {
        foreach (var character in text)
            Append(character, OpenLayers);
    }

    private void Append(char character, MarkupLayers layers)
    {
        output.Append(character == ' ' ? NoBreakSpace : character);
        handle.Characters.Add(new CharInfo(layers, buttonIndex, lineIndex, handle.Emoji.Count - 1));
    }
}
