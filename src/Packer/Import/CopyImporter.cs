namespace Packer;

/// <summary>Stores files unchanged.</summary>
public sealed class CopyImporter(string kind) : Importer
{
    public override IReadOnlyList<string> Kinds { get; } = [kind];

    public override IReadOnlyList<ImportedObject> Import(SourceFile file, GameFiles game) =>
        [new ImportedObject(kind, file.Title, file.Read(), [], IsPacked: file.Extension is ".ogg" or ".mp4" or ".webm" or ".webp" or ".zip")];
}
