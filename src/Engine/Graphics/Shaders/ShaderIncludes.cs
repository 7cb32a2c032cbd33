using System.Collections.Concurrent;
using System.IO.Hashing;
using System.Runtime.InteropServices;
using System.Text;

namespace Engine;

/// <summary>Resolves the #include directives of shader files.</summary>
public static class ShaderIncludes
{
    private const string KeywordsPragma = "#pragma keywords ";
    private const int MaxExpanded = 32;

    private static readonly ConcurrentDictionary<string, string> Sources = new();

    /// <summary>What <see cref="Expand(string)"/> has returned: the variants of a pass share their code.</summary>
    private static readonly ConcurrentDictionary<string, (string, string[])> Expanded = new();

    private static readonly ConcurrentDictionary<string, (string Text, string[] Lines, UInt128 Hash)> Scanned = new();

    /// <summary>Registers an include under a name.</summary>
    public static void Add(string name, string text)
    {
        if (Sources.TryGetValue(name, out var known) && known == text)
            return;
        Sources[name] = text;
        Expanded.Clear();
    }

    /// <summary>Whether an include is the program's own.</summary>
    internal static bool IsBuiltIn(string name) => !Sources.ContainsKey(name);

    /// <summary>Expands the include directives; each file is included once. May be called on any thread.</summary>
    /// <returns>The code, and the included files: their indices, counted from 1, are the source string numbers in compiler messages.</returns>
    internal static (string Text, string[] Files) Expand(string code)
    {
        if (Expanded.TryGetValue(code, out var known))
            return known;
        var files = new List<string> { "" };
        var expanded = new StringBuilder();
        Expand(code, 0, files, expanded);
        if (Expanded.Count >= MaxExpanded)
            Expanded.Clear();
        return Expanded[code] = (WorldToClip.Rewrite(expanded.ToString()), [.. files.Skip(1)]);
    }

    /// <summary>Adds code and all that it includes to a hash, which is much quicker than expanding it.</summary>
    internal static void AddTo(XxHash128 hash, string code)
    {
        hash.Append(MemoryMarshal.AsBytes(code.AsSpan()));
        var seen = new HashSet<string>();
        Collect(Directives(code));

        void Collect(string[] lines)
        {
            foreach (var line in lines)
            {
                if (Included(line) is not { } name || !seen.Add(name) || Text(name) is not { } text)
                    continue;
                var (_, inner, textHash) = Scan(name, text);
                hash.Append(MemoryMarshal.AsBytes(new ReadOnlySpan<UInt128>(in textHash)));
                Collect(inner);
            }
        }
    }

    /// <summary>The keywords that includes declare with "#pragma keywords".</summary>
    internal static HashSet<string> Keywords(string code)
    {
        var found = new HashSet<string>();
        var seen = new HashSet<string>();
        Collect(Directives(code));
        return found;

        void Collect(string[] lines)
        {
            foreach (var line in lines)
            {
                if (line.StartsWith(KeywordsPragma, StringComparison.Ordinal))
                    found.UnionWith(line[KeywordsPragma.Length..].Split([' ', '\t', '\r'], StringSplitOptions.RemoveEmptyEntries));
                else if (Included(line) is { } name && seen.Add(name) && Text(name) is { } included)
                    Collect(Scan(name, included).Lines);
            }
        }
    }

    /// <summary>The directives and the hash of an include, which most shaders share.</summary>
    private static (string Text, string[] Lines, UInt128 Hash) Scan(string name, string text)
    {
        if (!Scanned.TryGetValue(name, out var known) || !ReferenceEquals(known.Text, text))
            Scanned[name] = known = (text, Directives(text), XxHash128.HashToUInt128(MemoryMarshal.AsBytes(text.AsSpan())));
        return known;
    }

    private static string[] Directives(string text) => Array.FindAll(text.Split('\n'), static line => line.AsSpan().TrimStart().StartsWith("#"));

    /// <summary>The file that an include directive names, or null for any other line.</summary>
    private static string? Included(string line)
    {
        const string directive = "#include";
        var text = line.AsSpan().Trim();
        return text.StartsWith(directive, StringComparison.Ordinal) ? text[directive.Length..].Trim().Trim('"').ToString() : null;
    }

    private static string? Text(string name) => Sources.TryGetValue(name, out var known) ? known : ShaderLibrary.Include(name);

    private static void Expand(string code, int file, List<string> files, StringBuilder expanded)
    {
        var number = 1;
        foreach (var line in code.Split('\n'))
        {
            var text = line.Trim();
            if (text.StartsWith("#line ", StringComparison.Ordinal) && int.TryParse(text[6..], out var next))
            {
                expanded.Append($"#line {next} {file}\n");
                number = next;
                continue;
            }
            number++;
            if (Included(line) is not { } name)
            {
                expanded.Append(line).Append('\n');
                // The compiler has ignored the #line directives of what it skipped.
                if (text.StartsWith("#el", StringComparison.Ordinal) || text.StartsWith("#endif", StringComparison.Ordinal))
                    expanded.Append($"#line {number} {file}\n");
                continue;
            }
            if (files.Contains(name))
            {
                expanded.Append('\n');
                continue;
            }
            if (Text(name) is not { } included)
            {
                expanded.Append($"#error there is no \"{name}\" to include\n");
                continue;
            }
            files.Add(name);
            expanded.Append($"#line 1 {files.Count - 1}\n");
            Expand(included, files.Count - 1, files, expanded);
            expanded.Append($"#line {number} {file}\n");
        }
    }
}
