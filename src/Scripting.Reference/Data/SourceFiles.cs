using System.Text.RegularExpressions;

namespace Scripting.Reference;

/// <summary>Finds the source file of a class, which assemblies don't record.</summary>
internal sealed partial class SourceFiles
{
    private readonly Dictionary<string, string> byClassName = [];

    /// <param name="root">The folder of all projects.</param>
    public SourceFiles(string root)
    {
        var files = Directory.GetFiles(root, "*.cs", SearchOption.AllDirectories).Where(static path => !path.Contains("/obj/"));
        // Of the files of a class, the one that bears its name has the shortest path.
        foreach (var path in files.OrderBy(static path => path.Length).ThenBy(static path => path, StringComparer.Ordinal))
        {
            var text = File.ReadAllText(path);
            var space = Namespace().Match(text).Groups["name"].Value;
            foreach (Match declaration in Class().Matches(text))
                byClassName.TryAdd($"{space}.{declaration.Groups["name"]}", Path.GetRelativePath(root, path));
        }
    }

    /// <returns>The path below the folder of all projects.</returns>
    public string Of(Type type) => byClassName[$"{type.Namespace}.{type.Name.Split('`')[0]}"];

    public string SubsystemOf(Type type) => Subsystem().Match(Of(type)).Value;

    [GeneratedRegex(@"^namespace (?<name>[\w.]+)", RegexOptions.Multiline)]
    private static partial Regex Namespace();

    [GeneratedRegex(@"^\s*(public|internal|private)[\w ]* class (?<name>\w+)", RegexOptions.Multiline)]
    private static partial Regex Class();

    [GeneratedRegex(@"^\w+(/(Render|World)(?=/))?(/\w+(?=/))?")]
    private static partial Regex Subsystem();
}
