namespace Engine;

/// <summary>Line-break opportunities: after spaces and hyphens and between CJK characters, subject to kinsoku rules.</summary>
internal static class LineBreaks
{
    private const string NotAtLineStart = "、。，．：；！？‼⁇⁈⁉）］｝〉》」』】〕〗〙〟”’…—～〜·・％,.:;!?)]}%" + JapaneseFollowers;
    private const string NotAtLineEnd = "（［｛〈《「『【〔〖〘〝“‘([{￥＄";

    /// <summary>Long vowels, repeated syllables and small kana, which are read with the character before them.</summary>
    private const string JapaneseFollowers = "ー々〻ゝゞヽヾぁぃぅぇぉっゃゅょゎゕゖァィゥェォッャュョヮヵヶ";

    /// <param name="previous">The character in front of <paramref name="before"/>.</param>
    public static bool IsAllowed(char previous, char before, char after)
    {
        // Soft hyphens and zero-width spaces only exist to end a line.
        if (before is ' ' or '\t' or '\u00ad' or '\u200b')
            return after is not (' ' or '\t');
        // Neither in "10-20" nor in "-x" or ":-D".
        if (before is '-' or '‐' or '–' or '—' && char.IsLetter(after) && char.IsLetterOrDigit(previous))
            return true;
        return (IsWide(before) || IsWide(after) || char.IsSurrogate(before) || char.IsSurrogate(after)) && after != ' '
            && !IsNonBreaking(before) && !IsNonBreaking(after) && !char.IsLowSurrogate(after)
            && !NotAtLineStart.Contains(after) && !NotAtLineEnd.Contains(before);
    }

    /// <summary>For chat markup: its no-break spaces are ordinary ones, and each % stands for an emoji, which is like a CJK character.</summary>
    public static bool IsAllowedInChat(char previous, char before, char after)
    {
        return !(char.IsAsciiDigit(before) && after == '%') && IsAllowed(previous, Meaning(before), Meaning(after));

        static char Meaning(char c) => c switch { '\u00a0' => ' ', '%' => '笑', _ => c };
    }

    /// <summary>Whether a character is Chinese, Japanese or Korean, or punctuation of the same width.</summary>
    public static bool IsWide(char c) =>
        c is >= '\u2e80' and <= '\ud7a3' or >= '\uf900' and <= '\ufaff' or >= '\ufe30' and <= '\ufe4f' or >= '\uff00' and <= '\uff60';

    private static bool IsNonBreaking(char c) => c is '\u00a0' or '\u202f' or '\u2060' or '\ufeff';
}
