using System.Text;

namespace Packer;

/// <summary>Reads a translators' file. Entries without a translation, and those marked as fuzzy, are left out.</summary>
internal sealed class TranslationReader
{
    private const char BehindContext = '\u0004';
    private const char BetweenForms = '\0';

    private readonly Dictionary<string, string> translations = [];

    /// <summary>The texts of the entry at hand by keyword, such as msgid or msgstr[1].</summary>
    private readonly Dictionary<string, StringBuilder> parts = [];

    private bool isFuzzy;

    private TranslationReader()
    {
    }

    /// <summary>Translations by their original, which has its context before and its plural behind it.</summary>
    public static IReadOnlyDictionary<string, string> Read(string path)
    {
        var reader = new TranslationReader();
        var number = 0;
        StringBuilder? text = null;
        foreach (var line in File.ReadLines(path).Select(static line => line.Trim()))
        {
            number++;
            if (line.Length == 0)
                continue;
            if (line[0] == '#')
            {
                reader.EndEntry();
                reader.isFuzzy |= line.StartsWith("#,", StringComparison.Ordinal) && line.Contains("fuzzy", StringComparison.Ordinal);
                continue;
            }
            var quote = line.IndexOf('"');
            if (quote < 0 || line.Length < quote + 2 || line[^1] != '"' || (quote == 0 && text is null))
                throw new PackException($"{path}({number}): this is no line of a translation: {line}");
            if (quote > 0)
                text = reader.Begin(line[..quote].TrimEnd());
            Unescape(line.AsSpan(quote + 1, line.Length - quote - 2), text!);
        }
        reader.EndEntry();
        return reader.translations;
    }

    private StringBuilder Begin(string keyword)
    {
        if (keyword is "msgctxt" or "msgid")
            EndEntry();
        return parts[keyword] = new StringBuilder();
    }

    /// <summary>Takes over the entry at hand, if its translation has been read.</summary>
    private void EndEntry()
    {
        var forms = parts.Where(static part => part.Key.StartsWith("msgstr", StringComparison.Ordinal)).Select(static part => part.Value.ToString()).ToArray();
        if (forms.Length == 0)
            return;
        var original = Part("msgid");
        // The catalog's own description has an empty original and is always needed.
        if (forms[0].Length > 0 && (!isFuzzy || original.Length == 0))
        {
            if (parts.ContainsKey("msgctxt"))
                original = Part("msgctxt") + BehindContext + original;
            if (parts.ContainsKey("msgid_plural"))
                original += BetweenForms + Part("msgid_plural");
            translations[original] = string.Join(BetweenForms, forms);
        }
        parts.Clear();
        isFuzzy = false;
    }

    private string Part(string keyword) => parts.TryGetValue(keyword, out var text) ? text.ToString() : "";

    private static void Unescape(ReadOnlySpan<char> quoted, StringBuilder text)
    {
        for (var i = 0; i < quoted.Length; i++)
        {
            if (quoted[i] != '\\' || i + 1 == quoted.Length)
                text.Append(quoted[i]);
            else
                text.Append(quoted[++i] switch { 'n' => '\n', 't' => '\t', 'r' => '\r', var other => other });
        }
    }
}
