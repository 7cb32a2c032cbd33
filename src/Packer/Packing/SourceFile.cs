namespace Packer;

/// <summary>A file of the game.</summary>
/// <param name="Name">Its path below the game's folder, with "/".</param>
/// <param name="FullPath">Its absolute path.</param>
/// <param name="Bundle">The bundle it goes into.</param>
public sealed record SourceFile(string Name, string FullPath, string Bundle)
{
    /// <summary>What the names of all files in bundles begin with.</summary>
    public const string Root = "assets/";

    /// <summary>The name under which bundles store it.</summary>
    public string AssetName { get; } = Root + Name.ToLowerInvariant();

    /// <summary>The folder below the game's, with "/"; empty for the game's own.</summary>
    public string Folder { get; } = Path.GetDirectoryName(Name)!;

    public string Extension => Path.GetExtension(Name).ToLowerInvariant();

    /// <summary>The name of its main object.</summary>
    public string Title => Path.GetFileNameWithoutExtension(Name);

    public byte[] Read() => File.ReadAllBytes(FullPath);
}
