namespace Engine.JavaEmulation;

/// <summary>Opens and lists the files that come with the program.</summary>
[JavaName("android.content.res.AssetManager")]
internal sealed class AssetManager
{
    public AssetStream open(string fileName) => new(File.OpenRead(SafePath.Join(Application.StreamingAssetsFolder, fileName)));

    /// <summary>The names in one folder, "" for the root; empty for a missing folder.</summary>
    public string[] list(string path)
    {
        var folder = path.Length == 0 ? Application.StreamingAssetsFolder : SafePath.Join(Application.StreamingAssetsFolder, path);
        return Directory.Exists(folder) ? [.. Directory.EnumerateFileSystemEntries(folder).Select(static entry => Path.GetFileName(entry))] : [];
    }
}
