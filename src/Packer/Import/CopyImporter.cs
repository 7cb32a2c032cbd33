using System.Globalization;

namespace Packer;

/// <summary>Stores files unchanged.</summary>
/// <param name="kind">The asset kind.</param>
/// <param name="check">Throws if the game couldn't use a file.</param>
public sealed class CopyImporter(string kind, Action<byte[]>? check = null) : Importer
{
    /// <summary>In bytes. A binary file has a zero among its first, and text has none.</summary>
    private const int CheckedBytes = 8192;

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
        if (kind == "text" && file.Extension != ".bytes" && (IsExchangeFormat(file.Extension) || content.AsSpan(0, Math.Min(content.Length, CheckedBytes)).Contains((byte)0)))
        {
            var size = (content.Length / 1024 + 1).ToString("N0", CultureInfo.InvariantCulture);
            inputs.Warn(file, null, $"its {size} KB are packed as they are: models are .glb or .gltf, images .png or .jpg, sounds .ogg or .wav, videos .mp4 or .webm, fonts .ttf or .otf. If scripts read it, call it .bytes; else move it, or it goes to players");
        }
        return [new ImportedObject(kind, file.Title, content, [], IsPacked: file.Extension is ".ogg" or ".mp4" or ".webm" or ".webp" or ".zip")];
    }

    /// <summary>Models and drawings that are text, or may be.</summary>
    private static bool IsExchangeFormat(string extension) => extension is ".dae" or ".fbx" or ".mtl" or ".obj" or ".ply" or ".stl" or ".svg";
}
