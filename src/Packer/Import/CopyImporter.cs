namespace Packer;

/// <summary>Stores files unchanged.</summary>
/// <param name="kind">The asset kind.</param>
/// <param name="decode">Decodes a file as the game will, to find out whether it can be loaded.</param>
public sealed class CopyImporter(string kind, Func<byte[], object>? decode = null) : Importer
{
    public override IReadOnlyList<string> Kinds { get; } = [kind];

    public override IReadOnlyList<ImportedObject> Import(SourceFile file, BundleInputs inputs)
    {
        var content = file.Read();
        try
        {
            decode?.Invoke(content);
        }
        catch (Exception e)
        {
            throw new PackException($"{file.FullPath}: the {kind} can't be read: {e.Message}");
        }
        return [new ImportedObject(kind, file.Title, content, [], IsPacked: file.Extension is ".ogg" or ".mp4" or ".webm" or ".webp" or ".zip")];
    }
}
