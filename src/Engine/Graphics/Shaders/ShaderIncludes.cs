using System.Text;

namespace Engine;

/// <summary>The pieces of GLSL that shader files take in with #include "name".</summary>
public static class ShaderIncludes
{
    private static readonly Dictionary<string, string> Texts = [];

    /// <summary>Lets shader files include a text by this name.</summary>
    public static void Add(string name, string text) => Texts[name] = text;

    /// <summary>Puts the texts in place of the include lines, each text once.</summary>
    /// <param name="code">GLSL.</param>
    /// <param name="files">Gets the names of the included files; their places are the numbers that the compiler's messages show.</param>
    internal static string Expand(string code, List<string> files)
    {
        var expanded = new StringBuilder();
        Expand(code, 0, files, expanded);
        return expanded.ToString();
    }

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
            if (!text.StartsWith("#include", StringComparison.Ordinal))
            {
                expanded.Append(line).Append('\n');
                continue;
            }
            var name = text["#include".Length..].Trim().Trim('"');
            if (files.Contains(name))
            {
                expanded.Append('\n');
                continue;
            }
            if ((Texts.TryGetValue(name, out var known) ? known : BuiltInShaders.Include(name)) is not { } included)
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
