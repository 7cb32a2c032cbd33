namespace Engine;

/// <summary>Line-break opportunities: after spaces and between CJK characters, subject to kinsoku rules.</summary>
internal static class LineBreaks
{
    private const string NotAtLineStart = "、。，．：；！？）］｝〉》」』】〕〗”’…—～·％,.:;!?)]}%ー々";
    private const string NotAtLineEnd = "（［｛〈《「『【〔〖“‘([{￥＄";

    public static bool IsAllowed(char before, char after)
    {
        if (before is ' ' or '\t')
            return after is not (' ' or '\t');
        return (IsWide(before) || IsWide(after)) && after != ' ' && !IsNonBreaking(before) && !IsNonBreaking(after)
            && !char.IsLowSurrogate(after) && !NotAtLineStart.Contains(after) && !NotAtLineEnd.Contains(before);
    }

    /// <summary>For chat markup: its no-break spaces are ordinary ones, and each % stands for an emoji, which is like a CJK character.</summary>
    public static bool IsAllowedInChat(char before, char after)
    {
        return !(char.IsAsciiDigit(before) && after == '%') && IsAllowed(Meaning(before), Meaning(after));

        static char Meaning(char c) => c switch { '\u00a0' => ' ', '%' => '笑', _ => c };
    }

    private static bool IsNonBreaking(char c) => c is '\u00a0' or '\u202f' or '\u2060' or '\ufeff';

    private static bool IsWide(char c) =>
        c is >= '\u2e80' and <= '\ud7a3' or >= '\uf900' and <= '\ufaff' or >= '\ufe30' and <= '\ufe4f' or >= '\uff00' and <= '\uff60'
        || char.IsSurrogate(c);
}
