using System.Text;
using System.Text.RegularExpressions;

namespace Packer;

/// <summary>Parses a gettext .po file, skipping untranslated and fuzzy entries.</summary>
internal sealed partial class TranslationReader
{
    private const char ContextSeparator = '\u0004';
    private const char PluralSeparator = '\0';
    private const string PluralRule = "Plural-Forms";

    private readonly Dictionary<string, string> translations = [];
    private readonly Action<int, string> warn;

    /// <summary>The strings of the current entry by keyword, such as msgid or msgstr[1].</summary>
    private readonly Dictionary<string, StringBuilder> parts = [];

    private int firstLine;

    /// <summary>How many forms each plural needs, by the header.</summary>
    private int formCount;

    private bool isFuzzy;

    private TranslationReader(Action<int, string> warn) => this.warn = warn;

    /// <summary>Maps each original, prefixed by its context and followed by its plural, to its translation.</summary>
    /// <param name="path">The file.</param>
    /// <param name="warn">Gets the line and the problem of entries that can't be used.</param>
    public static IReadOnlyDictionary<string, string> Read(string path, Action<int, string> warn)
    {
        var content = File.ReadAllBytes(path);
        // Latin-1 maps bytes to characters one to one, which is enough to read the ASCII header and learn the real charset.
        var header = Parse(path, content, Encoding.Latin1, isHeaderOnly: true, static (_, _) => { }).GetValueOrDefault("", "");
        var encoding = (Encoding)GettextHeader.FindEncoding(header).Clone();
        encoding.DecoderFallback = DecoderFallback.ExceptionFallback;
        var translations = Parse(path, content, encoding, isHeaderOnly: false, warn);
        if (GettextHeader.Find(header, PluralRule) is { } rule && PluralForms.FindProblem(rule) is { } problem)
            warn(LineOf(PluralRule, content), $"the rule for plurals can't be used, and that of English takes its place: {problem}");
        // The compiled catalog is always UTF-8.
        if (translations.TryGetValue("", out var decodedHeader))
            translations[""] = Charset().Replace(decodedHeader, "charset=UTF-8");
        return translations;
    }

    private static int LineOf(string word, ReadOnlySpan<byte> content) =>
        content[..Math.Max(content.IndexOf(Encoding.ASCII.GetBytes(word)), 0)].Count((byte)'\n') + 1;

    private static Dictionary<string, string> Parse(string path, byte[] content, Encoding encoding, bool isHeaderOnly, Action<int, string> warn)
    {
        var reader = new TranslationReader(warn);
        ReadOnlySpan<byte> bytes = content.AsSpan(content.AsSpan().StartsWith(Encoding.UTF8.Preamble) ? Encoding.UTF8.Preamble.Length : 0);
        var number = 0;
        StringBuilder? text = null;
        foreach (var range in bytes.Split((byte)'\n'))
        {
            number++;
            if (isHeaderOnly && reader.translations.Count > 0)
                break;
            string line;
            try
            {
                line = encoding.GetString(bytes[range]).Trim();
            }
            catch (DecoderFallbackException)
            {
                throw new PackException($"{path}({number}): this is not valid {encoding.WebName}; the header has to name the file's charset");
            }
            if (line.Length == 0)
                continue;
            if (line[0] == '#')
            {
                reader.EndEntry();
                // An obsolete entry is a comment too, and flags in front of it are its own.
                if (line.StartsWith("#~", StringComparison.Ordinal))
                    reader.isFuzzy = false;
                else
                    reader.isFuzzy |= line.StartsWith("#,", StringComparison.Ordinal) && line.Contains("fuzzy", StringComparison.Ordinal);
                continue;
            }
            var quote = line.IndexOf('"');
            if (quote < 0 || line.Length < quote + 2 || line[^1] != '"' || (quote == 0 && text is null))
                throw new PackException($"{path}({number}): this is no line of a translation: {line}");
            if (quote > 0)
                text = reader.Begin(line[..quote].TrimEnd(), number);
            try
            {
                text!.Append(Unescape(line[(quote + 1)..^1], encoding));
            }
            catch (Exception e) when (e is FormatException or OverflowException or DecoderFallbackException)
            {
                throw new PackException($"{path}({number}): an escape sequence is invalid: {line}");
            }
        }
        reader.EndEntry();
        return reader.translations;
    }

    private StringBuilder Begin(string keyword, int line)
    {
        if (keyword is "msgctxt" or "msgid")
            EndEntry();
        if (parts.Count == 0)
            firstLine = line;
        return parts[keyword] = new StringBuilder();
    }

    /// <summary>Commits the current entry if its translation has been read.</summary>
    private void EndEntry()
    {
        var forms = parts.Where(static part => part.Key.StartsWith("msgstr", StringComparison.Ordinal)).Select(static part => part.Value.ToString()).ToArray();
        if (forms.Length == 0)
            return;
        var original = Part("msgid");
        var isTranslated = Array.TrueForAll(forms, static form => form.Length > 0) && (!parts.ContainsKey("msgid_plural") || forms.Length >= formCount);
        if (!isTranslated && Array.Exists(forms, static form => form.Length > 0) && !isFuzzy)
            warn(firstLine, "some plural forms of this text aren't translated, so it stays in its original language");
        // The catalog's header entry has an empty original and is always kept.
        if (isTranslated && (!isFuzzy || original.Length == 0))
        {
            var values = Math.Max(CountValues(original), CountValues(Part("msgid_plural")));
            foreach (var form in forms)
            {
                if (values > 0 && CountValues(form) is var count && (count < 0 || count > values))
                    warn(firstLine, $"\"{form}\" can't show its values, since its placeholders aren't those of the original");
            }
            if (parts.ContainsKey("msgctxt"))
                original = Part("msgctxt") + ContextSeparator + original;
            if (parts.ContainsKey("msgid_plural"))
                original += PluralSeparator + Part("msgid_plural");
            translations[original] = string.Join(PluralSeparator, forms);
            if (original.Length == 0)
                formCount = PluralForms.Count(GettextHeader.Find(forms[0], PluralRule) ?? "");
        }
        parts.Clear();
        isFuzzy = false;
    }

    /// <summary>How many values a text such as "{0} of {1}" takes; -1 if it has other braces.</summary>
    private static int CountValues(string text)
    {
        try
        {
            return CompositeFormat.Parse(text).MinimumArgumentCount;
        }
        catch (FormatException)
        {
            return -1;
        }
    }

    private string Part(string keyword) => parts.TryGetValue(keyword, out var text) ? text.ToString() : "";

    private static string Unescape(string quoted, Encoding encoding) => Escape().Replace(quoted, match =>
    {
        // Octal and hexadecimal escapes stand for bytes, several of which may make up one character.
        if (match.Groups["byte"] is { Success: true } bytes)
            return encoding.GetString([.. bytes.Captures.Select(static code => ParseByte(code.Value))]);
        return match.Value[1] switch
        {
            'a' => "\a",
            'b' => "\b",
            'f' => "\f",
            'n' => "\n",
            'r' => "\r",
            't' => "\t",
            'v' => "\v",
            '\\' or '"' or '\'' or '?' => match.Value[1..],
            _ => throw new FormatException(),
        };
    });

    private static byte ParseByte(string code) => code[0] == 'x' ? Convert.ToByte(code[1..], 16) : Convert.ToByte(code, 8);

    [GeneratedRegex(@"(?:\\(?<byte>[0-7]{1,3}|x[0-9a-fA-F]{1,2}))+|\\.")]
    private static partial Regex Escape();

    [GeneratedRegex(@"charset=[^\s;]*", RegexOptions.IgnoreCase)]
    private static partial Regex Charset();
}
