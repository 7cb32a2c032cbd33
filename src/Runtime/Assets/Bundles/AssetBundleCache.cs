using System.Text;

namespace Brennik;

/// <summary>
/// Locates bundle files: first in the download cache, then among the packaged files. A file
/// is identified by its name, which ends in the hash of its content; without a hash it is the manifest's.
/// </summary>
internal sealed class AssetBundleCache
{
    private const string PackagedFolder = "AssetBundle/";
    private const string PackagedList = "file_list.txt";
    private const string VersionFile = "version.txt";
    private const int HashLength = 32;

    private readonly Lazy<HashSet<string>> streamingFiles = new(static () => new HashSet<string>(ReadPackagedList(), StringComparer.Ordinal));

    /// <summary>The cached files that were found intact in this run.</summary>
    private readonly HashSet<string> verifiedFiles = new(StringComparer.Ordinal);

    /// <summary>Held while the folder is deleted, and while a worker creates or renames a file in it.</summary>
    private readonly Lock folderLock = new();

    public AssetBundleCache() => StagingFolder.DeleteLeftovers();

    public string CachePath { get; } = Application.PersistentDataFolder + "/AssetCache";

    /// <exception cref="IOException">The name leads out of the cache folder.</exception>
    public string GetCachePath(string bundleName, Hash128 hash = default) => SafePath.Join(CachePath, FileName(bundleName, hash));

    /// <summary>Begins the file of a downloaded bundle. May be called from any thread.</summary>
    public AtomicFile CreateFile(string bundleName, Hash128 hash)
    {
        lock (folderLock)
            return StagingFolder.CreateFile(GetCachePath(bundleName, hash));
    }

    /// <summary>Puts a complete file in its place. May be called from any thread.</summary>
    public void Commit(AtomicFile file)
    {
        lock (folderLock)
            file.Commit();
    }

    /// <returns>The bundle's file on disk; empty if there is none.</returns>
    public string GetLocalPath(string bundleName, Hash128 hash = default)
    {
        var name = FileName(bundleName, hash);
        if (SafePath.TryJoin(CachePath, name, out var path) && File.Exists(path))
            return path;
        var packaged = PackagedFolder + name;
        return ExistedInStreaming(packaged) ? $"{Application.StreamingAssetsFolder}/{packaged}" : "";
    }

    /// <summary>Like <see cref="GetLocalPath"/>, but takes a file of another version, the latest download first, if that one isn't there.</summary>
    public string GetLocalPathIgnoreHash(string bundleName, Hash128 hash)
    {
        var path = GetLocalPath(bundleName, hash);
        if (path.Length > 0)
            return path;
        if (SafePath.TryJoin(CachePath, bundleName, out var bare) && Path.GetDirectoryName(bare) is { } folder && Directory.Exists(folder))
        {
            var newest = Directory.EnumerateFiles(folder).Where(file => IsVersionOf(file, bare)).MaxBy(File.GetLastWriteTimeUtc);
            if (newest is not null)
                return newest;
        }
        foreach (var packaged in streamingFiles.Value)
        {
            if (IsVersionOf(packaged, PackagedFolder + bundleName))
                return $"{Application.StreamingAssetsFolder}/{packaged}";
        }
        return "";
    }

    public bool IsVersionCached(string bundleName, Hash128 hash) => GetLocalPath(bundleName, hash).Length > 0;

    public bool ExistedInStreaming(string filePath) => streamingFiles.Value.Contains(filePath.Replace('\\', '/'));

    /// <returns>The opened bundle; null if there is no such file or it is not a bundle.</returns>
    public Bundle? LoadFromCacheSync(string bundleName, Hash128 hash = default, bool ignoreHashCheck = false)
    {
        while (Find(bundleName, hash, ignoreHashCheck) is { Length: > 0 } path)
        {
            if (!NeedsVerifying(path) || BundleFileCheck.IsIntact(path))
            {
                MarkVerified(path);
                return Bundle.Open(path);
            }
            if (!DropCorruptFile(path, bundleName, hash))
                break;
        }
        return null;
    }

    /// <returns>The manifest that came with the program; null if there is none.</returns>
    public BundleManifest? LoadPackagedManifest(string bundleName)
    {
        var name = PackagedFolder + bundleName;
        var bundle = ExistedInStreaming(name) ? Bundle.Open($"{Application.StreamingAssetsFolder}/{name}") : null;
        var manifest = bundle.OrNull()?.Load<BundleManifest>(BundleManifest.AssetName);
        bundle.OrNull()?.Close(destroyObjects: false);
        return manifest;
    }

    /// <summary>Whether a file is a cached one that hasn't been checked for corruption yet.</summary>
    public bool NeedsVerifying(string path) => path.StartsWith(CachePath, StringComparison.Ordinal) && !IsVerified(path);

    public bool IsVerified(string path) => verifiedFiles.Contains(path);

    public void MarkVerified(string path) => verifiedFiles.Add(path);

    /// <summary>Reports and deletes a corrupt cached file, which would shadow the packaged copy and prevent a new download.</summary>
    /// <returns>False if the file can't be deleted.</returns>
    public bool DropCorruptFile(string path, string bundleName, Hash128 hash)
    {
        Log.Error(CorruptFileError(bundleName, hash));
        verifiedFiles.Remove(path);
        return SrpEngine.FilesUtility.DeleteFile(path);
    }

    public static string CorruptFileError(string bundleName, Hash128 hash) => hash.IsValid
        ? $"The asset at: {bundleName} with hash {hash} in cache is not an asset bundle."
        : $"The asset at: {bundleName} in cache is not an asset bundle.";

    /// <summary>The version string that was saved last, or the one that shipped with the game.</summary>
    public string LoadVersion()
    {
        var saved = $"{CachePath}/{VersionFile}";
        if (File.Exists(saved))
            return File.ReadAllText(saved);
        return StreamingAssets.Existed(PackagedFolder + VersionFile) ? StreamingAssets.ReadAllText(PackagedFolder + VersionFile) : "";
    }

    public void SaveVersion(string version) => StagingFolder.WriteFile($"{CachePath}/{VersionFile}", Encoding.UTF8.GetBytes(version));

    /// <summary>Deletes all downloaded files. Bundles that are open stay so.</summary>
    public void ClearCache()
    {
        verifiedFiles.Clear();
        lock (folderLock)
            SrpEngine.FilesUtility.DeleteDirectory(CachePath, includeRootDir: true);
    }

    /// <summary>Deletes a downloaded file; one that shipped with the game stays.</summary>
    public void DeleteCache(string bundleName, Hash128 hash = default) => SrpEngine.FilesUtility.DeleteFile(GetCachePath(bundleName, hash));

    /// <summary>
    /// Deletes the downloaded manifest and its version string, which would hide those of a new package.
    /// Downloaded bundles stay: their hash tells whether they are still of use.
    /// </summary>
    public void DeleteManifest()
    {
        if (!Directory.Exists(CachePath))
            return;
        foreach (var file in Directory.EnumerateFiles(CachePath, "*", SearchOption.AllDirectories).Where(file => !HasHash(file)))
            File.Delete(file);
    }

    private static string FileName(string bundleName, Hash128 hash) => hash.IsValid ? $"{bundleName}-{hash}" : bundleName;

    /// <summary>Whether a file is called "bundle-" and a hash; a longer bundle name may begin in the same way.</summary>
    private static bool IsVersionOf(string file, string bundle) =>
        file.Length == bundle.Length + 1 + HashLength && file.StartsWith(bundle, StringComparison.Ordinal) && HasHash(file);

    private static bool HasHash(string file) => HashIn(file).IsValid;

    /// <summary>The hash at the end of a file's name; zero if there is none.</summary>
    public static Hash128 HashIn(string file) =>
        file.Length > HashLength && file[^(HashLength + 1)] == '-' && Hash128.TryParse(file.AsSpan(file.Length - HashLength), out var hash) ? hash : default;

    private static string[] ReadPackagedList()
    {
        if (StreamingAssets.Existed(PackagedList))
            return StreamingAssets.ReadAllText(PackagedList).Split('\n');
        Log.Info($"The program came without '{PackagedList}': all bundles have to be downloaded.");
        return [];
    }

    /// <returns>The bundle's file on disk; empty if there is none.</returns>
    public string Find(string bundleName, Hash128 hash, bool ignoreHashCheck) =>
        ignoreHashCheck ? GetLocalPathIgnoreHash(bundleName, hash) : GetLocalPath(bundleName, hash);
}
