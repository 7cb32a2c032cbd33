using System.Text;

namespace Packer;

/// <summary>Parses a gettext .po file, skipping untranslated and fuzzy entries.</summary>
internal sealed class TranslationReader
{
    private const char ContextSeparator = '\u0004';
    private const char PluralSeparator = '\0';

    private readonly Dictionary<string, string> translations = [];

    /// <summary>The strings of the current entry by keyword, such as msgid or msgstr[1].</summary>
    private readonly Dictionary<string, StringBuilder> parts = [];

    private bool isFuzzy;

    private TranslationReader()
    {
    }

    /// <summary>Maps each original, prefixed by its context and followed by its plural, to its translation.</summary>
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

    /// <summary>Commits the current entry if its translation has been read.</summary>
    private void EndEntry()
    {
        var forms = parts.Where(static part => part.Key.StartsWith("msgstr", StringComparison.Ordinal)).Select(static part => part.Value.ToString()).ToArray();
        if (forms.Length == 0)
            return;
        var original = Part("msgid");
        // The catalog's header entry has an empty original and is always kept.
        if (forms[0].Length > 0 && (!isFuzzy || original.Length == 0))
        {
            if (parts.ContainsKey("msgctxt"))
                original = Part("msgctxt") + ContextSeparator + original;
            if (parts.ContainsKey("msgid_plural"))
                original += PluralSeparator + Part("msgid_plural");
            translations[original] = string.Join(PluralSeparator, forms);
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
