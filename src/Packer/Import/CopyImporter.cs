namespace Packer;

/// <summary>Stores files unchanged.</summary>
/// <param name="kind">The asset kind.</param>
/// <param name="check">Throws if the game couldn't use a file.</param>
public sealed class CopyImporter(string kind, Action<byte[]>? check = null) : Importer
{
    public override IReadOnlyList<string> Kinds { get; } = [kind];

    public override IReadOnlyList<ImportedObject> Import(SourceFile file, BundleInputs inputs)
    {
        var content = file.Read();
        try
        {
            check?.Invoke(content);
        }
        catch (Exception e)
        {
            throw new PackException($"{file.FullPath}: the {kind} can't be read: {e.Message}");
        }
        return [new ImportedObject(kind, file.Title, content, [], IsPacked: file.Extension is ".ogg" or ".mp4" or ".webm" or ".webp" or ".zip")];
    }
}
