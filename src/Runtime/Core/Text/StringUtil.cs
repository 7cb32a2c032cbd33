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
    /// Part of a text. An emoji that an end would cut belongs to the part behind that end, so parts that follow each other have the whole text.
    /// A part of length 1 has both of its halves, and the next one none.
    /// </summary>
    [ScriptMember]
    public static string Substring(string text, int start, int length)
    {
        var (end, isShort) = (start + length, length < 2);
        // Half an emoji isn't left for the last part. But a text without its last unit is one from which a character is deleted.
        var isNextToLast = start > 0 && end == text.Length - 1;
        return text[CutAt(text, start, isShort)..CutAt(text, end, isShort || isNextToLast)];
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
        {
            // Flags, and letters with their accents, stay whole, unless there is nothing else to show.
            var end = GraphemeClusters.StartBefore(text, longest + 1);
            text = text[..(end > 0 ? end : CutAt(text, longest, atEnd: false))] + "…";
        }
        return Openers().Replace(text, opener => IsAllowed(opener.Groups["key"]) ? opener.Value : opener.Value.Insert(1, $"{WordJoiner}"));

        bool IsAllowed(Group key) => key.Success && allowed.Contains(key.Value);
    }

    /// <returns>The index, or the start or end of the surrogate pair around it.</returns>
    private static int CutAt(string text, int index, bool atEnd) =>
        index > 0 && index < text.Length && char.IsSurrogatePair(text, index - 1) ? index + (atEnd ? 1 : -1) : index;

    [GeneratedRegex(@"[\s\p{Cc}]+")]
    private static partial Regex Blanks();

    [GeneratedRegex(@"<|\[((?<key>[^][<]+)\])?")]
    private static partial Regex Openers();
}
