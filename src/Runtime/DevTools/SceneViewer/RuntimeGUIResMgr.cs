namespace Brennik;

/// <summary>
/// The scene viewer's own blocking bundle loader, which works without the asset manager and the scripts. What it downloads is
/// validated before it enters the cache.
/// </summary>
[ScriptOpen]
[OutlivesRestart]
public sealed class RuntimeGUIResMgr : Singleton<RuntimeGUIResMgr>
{
    private const float DriverDelay = 0.5f; // seconds of real time

    private Dictionary<string, Hash128> md5Dic = [];
    private BundleManifest? manifest;
    private string updateUrl = "";

    /// <summary>Whether the manifest and the hash list have been loaded.</summary>
    public bool IsStarted => manifest != null && md5Dic.Count > 0;

    private static string CacheFolder => $"{Application.PersistentDataFolder}/BundleCache";

    public static string GetCachePath(string bundleName, string version) => SafePath.Join(CacheFolder, $"{bundleName}-{version}");

    public static string GetStreamPath(string bundleName, string version) =>
        SafePath.Join($"{Application.StreamingAssetsFolder}/AssetBundle", $"{bundleName}-{version}");

    public void SetUpdateUrl(string url) => updateUrl = url;

    public void Startup()
    {
        if (updateUrl.Length == 0)
        {
            Log.Error("[RuntimeGUIResMgr] startup 失败，没有指定UpdateUrl");
            return;
        }
        RequestManifest();
        RequestMd5();
    }

    /// <summary>Uses the bundles that come with the program, in place of a server's lists.</summary>
    public void UsePackagedBundles()
    {
        var file = $"{Application.StreamingAssetsFolder}/AssetBundle/AssetBundle";
        try
        {
            var packaged = ReadManifest(file);
            (manifest, md5Dic) = (packaged, packaged.AllBundles.ToDictionary(static name => name, packaged.GetHash));
        }
        catch (InvalidDataException e)
        {
            Log.Error($"[RuntimeGUIResMgr] {file} can't be used: {e.Message}");
        }
    }

    public void RequestManifest() => Fetch("RequestManifest", "AssetBundle", $"{CacheFolder}/AssetBundle", file => manifest = ReadManifest(file));

    public void RequestMd5() =>
        Fetch("RequestMd5", "md5_list.txt", $"{CacheFolder}/md5_list.txt", file => md5Dic = HashList.Parse(File.ReadAllBytes(file)));

    /// <summary>The bundle's hash; empty if it isn't listed.</summary>
    public string GetAssetVersion(string bundleName) => md5Dic.TryGetValue(bundleName, out var hash) ? hash.ToString() : "";

    /// <summary>The packaged file if there is one, otherwise the path in the cache; empty for an unknown bundle.</summary>
    public string GetAssetPath(string bundleName)
    {
        var version = GetAssetVersion(bundleName);
        if (version.Length == 0)
        {
            Log.Error($"[RuntimeResMgr]不存在资源的版本号, {bundleName}");
            return "";
        }
        var packaged = GetStreamPath(bundleName, version);
        return File.Exists(packaged) ? packaged : GetCachePath(bundleName, version);
    }

    public void TryDownloadBundle(string bundleName)
    {
        var path = GetAssetPath(bundleName);
        if (path.Length == 0 || File.Exists(path))
            return;
        Fetch("TryDownloadBundle", bundleName, path, file =>
        {
            if (Hash128.Of(File.ReadAllBytes(file)) != md5Dic[bundleName])
                throw new InvalidDataException("it doesn't match its hash");
        });
    }

    /// <summary>Opens a bundle after all its dependencies; null if it can't be had.</summary>
    public Bundle? LoadAssetBundle(string bundleName)
    {
        if (GetAssetPath(bundleName).Length == 0)
        {
            Log.Error($"[RuntimeResMgr] LoadAssetBundle 不存在资源, {bundleName}");
            return null;
        }
        foreach (var dependency in manifest != null ? manifest.GetAllDependencies(bundleName) : [])
            Open(dependency);
        return Open(bundleName);
    }

    public GameObject? LoadPrefab(string bundleName, string assetName)
    {
        var bundle = LoadAssetBundle(bundleName);
        if (bundle == null)
        {
            Log.Error($"[RuntimeGUIResMgr] LoadGameObject 失败，不存在Bundle, {bundleName}, {assetName}");
            return null;
        }
        var prefab = bundle.Load<GameObject>(assetName);
        if (prefab == null)
            Log.Error($"[RuntimeGUIResMgr] LoadGameObject 失败，不存在资源, {bundleName}, {assetName}");
        return prefab;
    }

    /// <summary>Replaces the loaded scenes with a map, and puts a <see cref="RuntimeSceneDriver"/> on its object "Main".</summary>
    public void LoadScene(string sceneName)
    {
        var bundle = LoadAssetBundle($"scenes/map/{sceneName.ToLowerInvariant()}");
        if (bundle == null || bundle.Load<SceneAsset>(sceneName) is not { } scene)
        {
            Log.Info($"加载场景失败, {sceneName}");
            return;
        }
        Scenes.Load(scene).Completed += _ => Scheduler.Delay(() => AttachDriver(sceneName), DriverDelay, Lifetime.Program);
    }

    private static BundleManifest ReadManifest(string file)
    {
        var bundle = Bundle.Open(file);
        if (bundle == null)
            throw new InvalidDataException("The manifest's file is not a bundle.");
        var loaded = bundle.Load<BundleManifest>(BundleManifest.AssetName);
        bundle.Close(destroyObjects: false);
        return loaded != null ? loaded : throw new InvalidDataException("The bundle has no manifest.");
    }

    private static void AttachDriver(string sceneName)
    {
        var main = GameObject.Find("Main");
        if (Scenes.Find(sceneName) is not { IsValid: true } scene || main == null)
        {
            Log.Info($"加载场景失败, {sceneName}");
            return;
        }
        Log.Info($"加载场景成功 {sceneName} {scene.RootCount}");
        main.GetOrAddComponent<RuntimeSceneDriver>();
    }

    /// <summary>A bundle that the running game has open is shared, so that its assets aren't loaded twice.</summary>
    private Bundle? Open(string bundleName)
    {
        var open = Bundle.All.FirstOrDefault(bundle => bundle.Name == bundleName);
        if (open != null)
            return open;
        TryDownloadBundle(bundleName);
        var path = GetAssetPath(bundleName);
        return File.Exists(path) ? Bundle.Open(path) : null;
    }

    /// <summary>Downloads to a temporary file, which replaces the target only if <paramref name="accept"/> doesn't throw.</summary>
    private void Fetch(string operation, string name, string target, Action<string> accept)
    {
        var url = DeveloperRequests.Join(updateUrl, name);
        Log.Info($"[RuntimeGUIResMgr] {operation}, {url}");
        try
        {
            using var file = StagingFolder.CreateFile(target);
            file.Write(DeveloperRequests.GetNow(url) ?? throw new IOException("the download failed"));
            file.Close();
            accept(file.TemporaryPath);
            file.Commit();
        }
        catch (Exception e) when (e is IOException or InvalidDataException or UnauthorizedAccessException)
        {
            Log.Error($"[RuntimeGUIResMgr] {url} can't be used: {e.Message}");
        }
    }
}
