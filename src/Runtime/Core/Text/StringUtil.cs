namespace Brennik;

/// <summary>Gives scripts string lengths and indices in UTF-16 code units, the unit of all text fields of the client.</summary>
[ScriptType]
public static class StringUtil
{
    [ScriptMember]
    public static int GetCharacterCount(string text) => text.Length;

    /// <summary>
    /// Part of a text. An emoji or accented letter that an end would cut belongs to the part behind that end, so parts that follow each
    /// other have the whole text.
    /// </summary>
    [ScriptMember]
    public static string Substring(string text, int start, int length)
    {
        var part = text.Substring(start, length);
        var (from, to) = (GraphemeClusters.StartAt(text, start), GraphemeClusters.StartAt(text, start + length));
        return (from, to) == (start, start + length) ? part : text[from..to];
    }

    [ScriptMember]
    public static int LastIndexOf(string text, string value) => text.LastIndexOf(value, StringComparison.Ordinal);
}
