using System.Text.RegularExpressions;
using Engine;

namespace Scripting.Reference;

/// <summary>
/// Writes the page of built-in shaders. In its template, a line "{{NAME}}" stands for that shader's description, taken from its
/// file, and "{{others}}" for the names of all that the template doesn't describe.
/// </summary>
internal sealed partial class ShaderReference(TextWriter output)
{
    private readonly SortedSet<string> undescribed = new(ShaderLibrary.ShaderNames, StringComparer.Ordinal);

    /// <summary>The engine sets these or all surfaces have them, so the template explains them once.</summary>
    private readonly HashSet<string> libraryKeywords = ShaderIncludes.Keywords("#include \"surface.glsl\"\n#include \"lighting.glsl\"");

    public void Write(string template)
    {
        foreach (var line in template.TrimEnd().Split('\n'))
        {
            var name = Placeholder().Match(line).Groups["name"].Value;
            if (name.Length == 0)
                output.WriteLine(line);
            else if (name == "others")
                output.WriteLine(CodeList(undescribed));
            else
                Describe(name);
        }
    }

    private void Describe(string name)
    {
        if (!undescribed.Remove(name))
            throw new InvalidDataException($"The template names the shader \"{name}\" twice, or there is none.");
        var shader = Shader.Find(name)!;
        var lines = LinesOf(shader.FileName);
        var summary = string.Join(' ', lines.TakeWhile(static line => line.StartsWith("//", StringComparison.Ordinal)).Select(static line => line[2..].Trim()));
        output.WriteLine($"### `{name}`\n\n{summary} [Source](../src/{shader.FileName}); queue {shader.RenderQueue}.\n");

        var properties = lines.SelectMany(Expand).Select(static line => Property().Match(line)).Where(static match => match.Success).ToArray();
        if (properties.Length > 0)
            output.WriteLine("| property | kind | default | |\n|---|---|---|---|");
        foreach (var groups in properties.Select(static match => match.Groups))
            output.WriteLine($"| `{groups["name"]}` | {groups["kind"]} | {groups["default"]} | {groups["comment"]} |");
        if (properties.Length > 0)
            output.WriteLine();
        if (KeywordsOf(shader) is { Length: > 0 } keywords)
            output.WriteLine($"Keywords: {CodeList(keywords)}.\n");
    }

    private string[] KeywordsOf(Shader shader)
    {
        var file = ShaderParser.Parse(ShaderLibrary.Include(shader.FileName)!, shader.FileName);
        return [.. file.Techniques.SelectMany(static technique => technique.Passes)
            .SelectMany(pass => pass.Keywords.Concat(ShaderIncludes.Keywords($"{file.CommonCode}\n{pass.VertexCode}\n{pass.FragmentCode}")))
            .Except(libraryKeywords).Order(StringComparer.Ordinal)];
    }

    private static string[] LinesOf(string file) => ShaderLibrary.Include(file)!.Split('\n');

    private static string[] Expand(string line) => Include().Match(line) is { Success: true } include ? LinesOf(include.Groups["file"].Value) : [line];

    private static string CodeList(IEnumerable<string> names) => string.Join(", ", names.Select(static name => $"`{name}`"));

    [GeneratedRegex(@"^\{\{(?<name>.+)\}\}$")]
    private static partial Regex Placeholder();

    [GeneratedRegex("""^\s*include "(?<file>.+)"\s*$""")]
    private static partial Regex Include();

    [GeneratedRegex(@"^\s*property (?<kind>\w+) (?<name>\w+)(\s*=\s*(?<default>[^/]*[^/\s]))?\s*(//\s*(?<comment>.*))?$")]
    private static partial Regex Property();
}
