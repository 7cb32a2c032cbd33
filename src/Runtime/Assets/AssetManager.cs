namespace Brennik;

/// <summary>
/// Loads assets from bundles. Scripts set the server's URL, load the local manifest and wait for it; from then on all loads
/// work. Each load takes a reference on its bundle, which <see cref="UnloadAsseBundle"/> releases. So does a load that fails later on;
/// one that is refused at once takes none.
/// </summary>
[ScriptOpen]
public static partial class AssetManager
{
    /// <summary>The error of loads that a shutdown interrupts.</summary>
    internal const string ShutDown = "The asset system was shut down.";

    private const int DownloadWorkers = 4;

    private static readonly Logger Logger = LogSystem.GetLogger("AssetManager");
    private static readonly List<WaitLoadAsset> ProgressWaitings = [];

    private static AssetBundleCache bundleCache = null!;
    private static OutdatedVersions outdatedVersions = null!;
    private static AssetBundleDownloader bundleDownloader = null!;
    private static AssetBundleLoader bundleLoader = null!;
    private static AssetBundleManager bundleManager = null!;
    private static AssetBundleFileInfo fileInfo = null!;
    private static CallbackChain<Action>.Link? updateHandle;
    private static bool isUseObb;

    static AssetManager() => Create();

    /// <summary>Raised when the game stops, after all bundles were closed; the pools then drop their entries.</summary>
    internal static event Action? Stopped;

    /// <summary>Raised with the URL whenever a download starts, including each retry.</summary>
    public static event Action<string> DownloadStartEvent
    {
        add => bundleDownloader.DownloadStartEvent += value;
        remove => bundleDownloader.DownloadStartEvent -= value;
    }

    /// <summary>Raised with the URL whenever a download has ended, whether or not it succeeded.</summary>
    public static event Action<string> DownloadFinishEvent
    {
        add => bundleDownloader.DownloadFinishEvent += value;
        remove => bundleDownloader.DownloadFinishEvent -= value;
    }

    /// <summary>The URL of the folder that holds the bundles.</summary>
    public static string DownloadingURL
    {
        get => bundleLoader.DownloadingURL;
        set => bundleLoader.DownloadingURL = value;
    }

    /// <summary>Sent along with the request for the server's manifest.</summary>
    public static string AssetVersion
    {
        get => bundleLoader.AssetVersion;
        set => bundleLoader.AssetVersion = value;
    }

    /// <summary>Accepts any version of a bundle that is on disk and never downloads one.</summary>
    public static bool IgnoreHashCheck
    {
        get => bundleLoader.IgnoreHashCheck;
        set => bundleLoader.IgnoreHashCheck = value;
    }

    /// <summary>Kept for the scripts; nothing depends on it.</summary>
    public static string[] ActiveVariants
    {
        get => bundleManager.ActiveVariants;
        set => bundleManager.ActiveVariants = value;
    }

    public static BundleManifest? Manifest => bundleManager.Manifest;

    public static bool HasManifest => Manifest != null;

    /// <summary>The folder of downloaded bundles; created on demand, since scripts may put files of their own into it.</summary>
    public static string CachePath
    {
        get
        {
            Directory.CreateDirectory(bundleCache.CachePath);
            return bundleCache.CachePath;
        }
    }

    /// <summary>Kept for the scripts; nothing depends on it.</summary>
    public static void SetIsUseOBB(bool flag) => isUseObb = flag;

    public static bool GetIsUseOBB() => isUseObb;

    /// <param name="loadCount">How many bundles load concurrently while the queue is short.</param>
    /// <param name="writeCount">How many downloaded files may be written in one frame.</param>
    public static void SetAssetBundleLoadMaxCount(int loadCount, int writeCount)
    {
        bundleManager.MaxLoadingCount = loadCount;
        bundleDownloader.SetMaxWriteCountLimit(writeCount);
    }

    /// <summary>Deletes all downloaded bundles. Those that are open stay so.</summary>
    public static void ClearCache() => bundleCache.ClearCache();

    /// <summary>Lets the manifest of a new package take the place of the downloaded one.</summary>
    internal static void DropDownloadedManifest() => bundleCache.DeleteManifest();

    /// <summary>The version string that was saved last, or the one that shipped with the game.</summary>
    public static string LoadVersion() => bundleCache.LoadVersion();

    public static void SaveVersion(string version) => bundleCache.SaveVersion(version);

    /// <summary>Whether a bundle file shipped with the game.</summary>
    public static bool ExistedInStreaming(string filePath) => bundleCache.ExistedInStreaming(filePath);

    /// <summary>Whether the manifest's version of a bundle is on disk.</summary>
    public static bool IsVersionCached(string bundle) => Manifest is { } manifest && IsVersionCached(bundle, manifest.GetHash(bundle));

    public static bool IsVersionCached(string bundle, Hash128 hash) => bundleLoader.IsLocalCached(bundle, hash);

    /// <summary>The transitive dependencies of a bundle.</summary>
    public static string[] GetDependBundles(string bundle) => Manifest.OrNull()?.GetAllDependencies(bundle) ?? [];

    /// <summary>Releases one reference on a bundle, which is unloaded a little later if it was the last.</summary>
    /// <returns>Whether the bundle is known.</returns>
    public static bool UnloadAsseBundle(string bundle) => bundleManager.UnloadAsseBundle(bundle);

    /// <summary>Unloads all bundles without references now.</summary>
    public static void UnloadAllUnUsedAssetBundle() => bundleManager.UnloadAllUnusedAssetBundle();

    /// <summary>Runs once per frame. The scheduler calls it once the local manifest was asked for.</summary>
    public static void Update()
    {
        bundleLoader.Update();
        bundleManager.Update();
        // In this order a bundle that opens is used in the same frame.
        // A scene that activates may start more loads, so the list can grow during the loop.
        for (var i = 0; i < ProgressWaitings.Count; i++)
            ProgressWaitings[i].Step();
        ProgressWaitings.RemoveAll(static waiting => waiting.IsOver);
    }

    /// <summary>Shuts the bundle system down once all running loads have ended. Loaded objects stay with whoever uses them.</summary>
    /// <returns>A wait instruction that ends when the shutdown is complete.</returns>
    public static WaitInstruction Dispose()
    {
        outdatedVersions.UseManifest(null, "", fromServer: false);
        FailWaitings();
        return new WaitDispose();
    }

    /// <summary>
    /// Tears everything down immediately when the game stops: loads, downloads, open bundles with their assets, and
    /// the pools' entries. The next start finds the state of a fresh process.
    /// </summary>
    public static void OnGameStop()
    {
        FailWaitings();
        bundleLoader.Abort();
        bundleManager.UnloadAll(unloadAllLoadedObjects: true);
        StopUpdate();
        Create();
        Stopped.Raise();
    }

    private static void Create()
    {
        bundleCache = new AssetBundleCache();
        outdatedVersions = new OutdatedVersions(bundleCache);
        bundleDownloader = new AssetBundleDownloader(DownloadWorkers);
        bundleLoader = new AssetBundleLoader(bundleCache, bundleDownloader, outdatedVersions);
        bundleManager = new AssetBundleManager(bundleLoader, outdatedVersions);
        fileInfo = new AssetBundleFileInfo();
    }

    private static void StartUpdate()
    {
        StopUpdate();
        updateHandle = Scheduler.AddFrameListener(Update);
    }

    private static void StopUpdate()
    {
        if (updateHandle is not null)
            Scheduler.RemoveFrameListener(updateHandle);
        updateHandle = null;
    }

    private static void FailWaitings()
    {
        foreach (var waiting in ProgressWaitings)
            waiting.Fail(ShutDown);
        ProgressWaitings.Clear();
    }

    private sealed class WaitDispose : WaitInstruction
    {
        private bool isOver;

        public override bool KeepWaiting
        {
            get
            {
                if (isOver)
                    return false;
                if (bundleManager.HasLoadingBundles() || bundleLoader.IsLoadingManifest)
                    return true;
                isOver = true;
                StopUpdate();
                bundleManager.UnloadAll(unloadAllLoadedObjects: false);
                return false;
            }
        }
    }
}
