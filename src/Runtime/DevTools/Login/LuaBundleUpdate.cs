using System.Text;
using System.Text.RegularExpressions;

namespace Brennik;

/// <summary>
/// Downloads the changed script bundles into the cache. Each is checked against its hash, and the manifests are replaced only
/// once all bundles are there, so a failed or abandoned update leaves the previous scripts usable.
/// </summary>
internal sealed partial class LuaBundleUpdate(string updateUrl, string version)
{
    private const string AssetManifest = "AssetBundle.lua";

    /// <summary>The manifests and the hash list by their paths, held back until the end.</summary>
    private readonly Dictionary<string, byte[]> lists = [];
    private readonly Queue<string> waitDownloadQueue = new();
    private Dictionary<string, Hash128> md5Dic = [];
    private int remainDownloadCount;

    public DownloadState State { get; private set; } = DownloadState.WAIT;

    public void Start()
    {
        RequestManifest(AssetManifest);
        RequestManifest(LuaBundleFiles.Manifest);
        DownloadLua();
    }

    /// <summary>Stops without touching the manifests; responses that still arrive are ignored.</summary>
    public void Cancel() => State = DownloadState.FINISH;

    /// <summary>Starts at most one download, and commits the update once nothing remains.</summary>
    public void UpdateDownload()
    {
        if (State == DownloadState.FINISH)
            return;
        if (waitDownloadQueue.TryDequeue(out var name))
            DownloadBundle(name);
        else if (remainDownloadCount <= 0)
            Attempt(Commit);
    }

    [GeneratedRegex("""hash\s*=\s*["']([0-9a-fA-F]{32})["']""")]
    private static partial Regex ManifestHashes();

    private static string[] HashesIn(byte[] manifest) => [.. ManifestHashes().Matches(Encoding.UTF8.GetString(manifest)).Select(static match => match.Groups[1].Value)];

    private string UrlOf(string path) => $"{updateUrl}/{path}?version={Uri.EscapeDataString(version)}";

    private void RequestManifest(string path)
    {
        var (name, url) = (Path.GetFileName(path), UrlOf(path));
        Log.Info($"start download {name}, {url}");
        Download(url, content =>
        {
            Log.Info($"download {name} complete, {url} {content is not null}");
            lists[path] = content ?? throw new IOException($"{url} can't be downloaded");
        });
    }

    private void DownloadLua()
    {
        var url = UrlOf(LuaBundleFiles.HashList);
        Log.Info($"download md5 list file, {url}");
        Download(url, content =>
        {
            Log.Info($"download md5 list file finish, {content is not null}");
            lists[LuaBundleFiles.HashList] = content ?? throw new IOException($"{url} can't be downloaded");
            md5Dic = HashList.Parse(content);
            foreach (var (name, hash) in md5Dic)
            {
                if (!name.StartsWith("luajit/", StringComparison.Ordinal) && !IsPresent(name, hash))
                    waitDownloadQueue.Enqueue(name);
            }
            State = DownloadState.ING;
        });
    }

    private static bool IsPresent(string name, Hash128 hash)
    {
        // The loader prefers the cache, so a corrupt copy there must be replaced even if the package has the bundle.
        var cached = LuaBundleFiles.CachedBundle(name, hash);
        return File.Exists(cached) ? Hash128.Of(File.ReadAllBytes(cached)) == hash : File.Exists(LuaBundleFiles.PackagedBundle(name, hash));
    }

    private void DownloadBundle(string name)
    {
        var url = UrlOf($"LuaAssetBundle/{name}");
        Download(url, content =>
        {
            if (content is null || Hash128.Of(content) != md5Dic[name])
                throw new InvalidDataException(content is null ? $"{url} can't be downloaded" : $"{url} doesn't match its hash");
            StagingFolder.WriteFile(LuaBundleFiles.CachedBundle(name, md5Dic[name]), content);
            Log.Info($"update lua, {url}");
        });
    }

    private void Download(string url, Action<byte[]?> accept)
    {
        remainDownloadCount++;
        DeveloperRequests.Get(url, content =>
        {
            remainDownloadCount--;
            if (State != DownloadState.FINISH)
                Attempt(() => accept(content));
        });
    }

    private void Commit()
    {
        var named = HashesIn(lists[LuaBundleFiles.Manifest]);
        if (named.Length == 0 || named.Any(text => !Hash128.TryParse(text, out var hash) || !md5Dic.ContainsValue(hash)))
            throw new InvalidDataException("the script manifest doesn't match the hash list");
        if (!Encoding.UTF8.GetString(lists[AssetManifest]).Contains("bundleInfos"))
            throw new InvalidDataException($"{AssetManifest} is not a manifest");

        // The script manifest goes last, because writing it is what switches the game to the new bundles.
        foreach (var path in (ReadOnlySpan<string>)[AssetManifest, LuaBundleFiles.HashList, LuaBundleFiles.Manifest])
            StagingFolder.WriteFile(LuaBundleFiles.Cached(path), lists[path]);
        ScriptUpdate.Forget();

        // A copy of the packaged manifest would only go stale when the game is packed again.
        var packaged = $"{Application.StreamingAssetsFolder}/AssetBundle/{LuaBundleFiles.Manifest}";
        if (File.Exists(packaged) && HashesIn(File.ReadAllBytes(packaged)).SequenceEqual(HashesIn(lists[LuaBundleFiles.Manifest])))
            LuaBundleFiles.DeleteCachedManifest();
        State = DownloadState.FINISH;
        Log.Info("all download finish!");
    }

    private void Attempt(Action step)
    {
        try
        {
            step();
        }
        catch (Exception e) when (e is IOException or InvalidDataException or UnauthorizedAccessException)
        {
            Log.Error($"The scripts were not updated, and the previous ones stay in use: {e.Message}");
            Cancel();
        }
    }
}
