using System.Text.RegularExpressions;

namespace Brennik;

/// <summary>Gives scripts string lengths and indices in UTF-16 code units, the unit of all text fields of the client.</summary>
[ScriptType]
public static partial class StringUtil
{
    /// <summary>Invisible. No tag and no emoji key begins with it.</summary>
    internal const char WordJoiner = '\u2060';

    [ScriptMember]
    public static int GetCharacterCount(string text) => text.Length;

    /// <summary>
    /// Part of a text. An emoji or accented letter that an end would cut belongs to the part behind that end, so parts that follow each
    /// other have the whole text. One that is longer than the part is cut, so that a loop over the parts gets on.
    /// </summary>
    [ScriptMember]
    public static string Substring(string text, int start, int length)
    {
        var part = text.Substring(start, length);
        var end = start + length;
        // The last part may be shorter than those before it, which have left the character to it.
        var from = length > 1 && end == text.Length ? GraphemeClusters.StartAt(text, start) : CutAt(text, start, length);
        var to = CutAt(text, end, length);
        return (from, to) == (start, end) ? part : text[from..to];
    }

    [ScriptMember]
    public static int LastIndexOf(string text, string value) => text.LastIndexOf(value, StringComparison.Ordinal);

    /// <summary>
    /// What a player has written, for any text that others see: on one line, shortened, and without effect on the markup around it, since
    /// its tags and emoji keys show as they are.
    /// </summary>
    /// <param name="text">What the player has written.</param>
    /// <param name="longest">The most characters that are shown; an ellipsis stands for the rest.</param>
    /// <param name="allowed">The keys of emoji that it may have, and "\n" if it may have paragraphs.</param>
    [ScriptMember]
    public static string PlainText(string? text, int longest, string[]? allowed = null)
    {
        allowed ??= [];
        var mostBreaks = allowed.Contains("\n") ? 2 : 0;
        text = Blanks().Replace(text ?? "", blank => Math.Min(blank.ValueSpan.Count('\n'), mostBreaks) is > 0 and var breaks ? new string('\n', breaks) : " ");
        if (text.Length > longest)
            text = Substring(text, 0, longest) + "…";
        return Openers().Replace(text, opener => IsAllowed(opener.Groups["key"]) ? opener.Value : opener.Value.Insert(1, $"{WordJoiner}"));

        bool IsAllowed(Group key) => key.Success && allowed.Contains(key.Value);
    }

    /// <param name="text">The text.</param>
    /// <param name="index">Where a part should end.</param>
    /// <param name="length">The length of the parts.</param>
    private static int CutAt(string text, int index, int length)
    {
        var start = GraphemeClusters.StartAt(text, index);
        if (start == index || GraphemeClusters.EndAt(text, index) - start <= length)
            return start;
        // The two units of one code point mean nothing by themselves. A part of one unit has both, and the next one none.
        return !char.IsSurrogatePair(text, index - 1) ? index : length == 1 ? index + 1 : index - 1;
    }

    [GeneratedRegex(@"[\s\p{Cc}]+")]
    private static partial Regex Blanks();

    [GeneratedRegex(@"<|\[((?<key>[^][<]+)\])?")]
    private static partial Regex Openers();
}
