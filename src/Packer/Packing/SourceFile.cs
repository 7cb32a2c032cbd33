namespace Packer;

/// <summary>A file of the game.</summary>
/// <param name="Name">Its path below the game's folder, with "/".</param>
/// <param name="FullPath">Its absolute path.</param>
/// <param name="Bundle">The bundle it goes into.</param>
public sealed record SourceFile(string Name, string FullPath, string Bundle)
{
    /// <summary>The name under which bundles store it.</summary>
    public string AssetName { get; } = $"assets/{Name.ToLowerInvariant()}";

    public string Extension => Path.GetExtension(Name).ToLowerInvariant();

    /// <summary>The name of its main object.</summary>
    public string Title => Path.GetFileNameWithoutExtension(Name);

    public byte[] Read() => File.ReadAllBytes(FullPath);
}
