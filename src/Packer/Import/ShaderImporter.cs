namespace Packer;

/// <summary>Shader files. What they include from the game's own files is stored as text and loaded with them.</summary>
public sealed class ShaderImporter(string kind) : Importer
{
    public override IReadOnlyList<string> Kinds { get; } = [kind];

    public override IReadOnlyList<ImportedObject> Import(SourceFile file, BundleInputs inputs)
    {
        var content = file.Read();
        var text = TextAsset.Read(content);
        var parsed = ShaderParser.Parse(text, file.FullPath);
        if (parsed.Errors.Count > 0)
            throw new PackException(string.Join('\n', parsed.Errors));
        return [new ImportedObject(kind, parsed.Name, content, [.. Includes(file, text, inputs, []).Select(include => include.AssetName)])];
    }

    private static HashSet<SourceFile> Includes(SourceFile file, string text, BundleInputs inputs, HashSet<SourceFile> found)
    {
        foreach (var line in text.Split('\n'))
        {
            var words = line.Trim();
            if (!words.StartsWith("#include", StringComparison.Ordinal))
                continue;
            if (inputs.Resolve(words["#include".Length..].Trim().Trim('"'), file) is not { } include || !found.Add(include))
                continue;
            inputs.DependOn(include.FullPath);
            Includes(include, File.ReadAllText(include.FullPath), inputs, found);
        }
        return found;
    }
}
