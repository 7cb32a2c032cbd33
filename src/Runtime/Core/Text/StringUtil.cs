namespace Brennik;

/// <summary>Gives scripts string lengths and indices in UTF-16 code units, the unit of all text fields of the client.</summary>
[ScriptType]
public static class StringUtil
{
    [ScriptMember]
    public static int GetCharacterCount(string text) => text.Length;

    /// <summary>Part of a text, without the half of an emoji that it would cut.</summary>
    [ScriptMember]
    public static string Substring(string text, int start, int length)
    {
        var part = text.Substring(start, length).AsSpan();
        if (part is [var first, ..] && char.IsLowSurrogate(first))
            part = part[1..];
        return part is [.. var rest, var last] && char.IsHighSurrogate(last) ? rest.ToString() : part.ToString();
    }

    [ScriptMember]
    public static int LastIndexOf(string text, string value) => text.LastIndexOf(value, StringComparison.Ordinal);
}
