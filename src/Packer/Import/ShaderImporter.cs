using System.Text;

namespace Packer;

/// <summary>Shader files. What they include from the game's own files is stored as text and loaded with them.</summary>
public sealed class ShaderImporter(string kind) : Importer
{
    public override IReadOnlyList<string> Kinds { get; } = [kind];

    public override IReadOnlyList<ImportedObject> Import(SourceFile file, GameFiles game)
    {
        var content = file.Read();
        var text = Encoding.UTF8.GetString(content);
        var parsed = ShaderParser.Parse(text, file.FullPath);
        if (parsed.Errors.Count > 0)
            throw new PackException(string.Join('\n', parsed.Errors));
        return [new ImportedObject(kind, parsed.Name, content, [.. Includes(text, game, []).Select(include => include.AssetName)])];
    }

    private static HashSet<SourceFile> Includes(string text, GameFiles game, HashSet<SourceFile> found)
    {
        foreach (var line in text.Split('\n'))
        {
            var words = line.Trim();
            if (!words.StartsWith("#include", StringComparison.Ordinal))
                continue;
            if (game.Find(words["#include".Length..].Trim().Trim('"')) is { } include && found.Add(include))
                Includes(File.ReadAllText(include.FullPath), game, found);
        }
        return found;
    }
}
