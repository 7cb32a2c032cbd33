using System.Text.RegularExpressions;

namespace Scripting.Reference;

/// <summary>Finds the subsystem of a class by the folder of its source file, which assemblies don't record.</summary>
internal sealed partial class SourceFolders
{
    private readonly Dictionary<string, string> byClassName = [];

    /// <param name="root">The folder of all projects.</param>
    public SourceFolders(string root)
    {
        var files = Directory.GetFiles(root, "*.cs", SearchOption.AllDirectories).Where(static path => !path.Contains("/obj/"));
        foreach (var path in files.Order(StringComparer.Ordinal))
        {
            var text = File.ReadAllText(path);
            var space = Namespace().Match(text).Groups["name"].Value;
            var folder = Subsystem().Match(Path.GetRelativePath(root, path)).Value;
            foreach (Match declaration in Class().Matches(text))
                byClassName.TryAdd($"{space}.{declaration.Groups["name"]}", folder);
        }
    }

    public string Of(Type type) => byClassName[$"{type.Namespace}.{type.Name.Split('`')[0]}"];

    [GeneratedRegex(@"^namespace (?<name>[\w.]+)", RegexOptions.Multiline)]
    private static partial Regex Namespace();

    [GeneratedRegex(@"^\s*(public|internal|private)[\w ]* class (?<name>\w+)", RegexOptions.Multiline)]
    private static partial Regex Class();

    [GeneratedRegex(@"^\w+(/(Render|World)(?=/))?(/\w+(?=/))?")]
    private static partial Regex Subsystem();
}
