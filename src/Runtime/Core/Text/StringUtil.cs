namespace Brennik;

/// <summary>Gives scripts string lengths and indices in UTF-16 code units, the unit of all text fields of the client.</summary>
[ScriptType]
public static class StringUtil
{
    [ScriptMember]
    public static int GetCharacterCount(string text) => text.Length;

    [ScriptMember]
    public static string Substring(string text, int start, int length) => text.Substring(start, length);

    [ScriptMember]
    public static int LastIndexOf(string text, string value) => text.LastIndexOf(value, StringComparison.Ordinal);
}
