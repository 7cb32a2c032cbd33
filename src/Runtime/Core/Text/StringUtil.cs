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
    /// Part of a text. An emoji counts as two characters or more. If an end cuts one, an invisible character stands for the half, so each part
    /// has the length that was asked for, and every loop over a text ends.
    /// </summary>
    [ScriptMember]
    public static string Substring(string text, int start, int length)
    {
        var part = text.Substring(start, length);
        if (part is [var first, ..] && char.IsLowSurrogate(first))
            part = WordJoiner + part[1..];
        return part is [.., var last] && char.IsHighSurrogate(last) ? part[..^1] + WordJoiner : part;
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
            text = Substring(text, 0, end > 0 ? end : longest) + "…";
        }
        return Openers().Replace(text, opener => IsAllowed(opener.Groups["key"]) ? opener.Value : opener.Value.Insert(1, $"{WordJoiner}"));

        bool IsAllowed(Group key) => key.Success && allowed.Contains(key.Value);
    }

    [GeneratedRegex(@"[\s\p{Cc}]+")]
    private static partial Regex Blanks();

    [GeneratedRegex(@"<|\[((?<key>[^][<]+)\])?")]
    private static partial Regex Openers();
}
