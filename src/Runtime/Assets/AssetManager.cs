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

    private static readonly Logger Logger = LogSystem.GetLogger("AssetManager");
    private static readonly PerGame<AssetSystem> system = new(static () => new AssetSystem());
    [OutlivesRestart] private static bool isUseObb;

    /// <summary>How many bundles load concurrently while the queue is short.</summary>
    [OutlivesRestart] internal static int MaxLoadingCount { get; private set; } = 5;

    /// <summary>How many downloaded files may be written in one frame.</summary>
    [OutlivesRestart] internal static int MaxWriteCount { get; private set; } = 5;

    private static AssetSystem Current => system.Value;

    /// <summary>Raised with the URL whenever a download starts, including each retry.</summary>
    public static event Action<string> DownloadStartEvent
    {
        add => Current.Downloader.DownloadStartEvent += value;
        remove => Current.Downloader.DownloadStartEvent -= value;
    }

    /// <summary>Raised with the URL whenever a download has ended, whether or not it succeeded.</summary>
    public static event Action<string> DownloadFinishEvent
    {
        add => Current.Downloader.DownloadFinishEvent += value;
        remove => Current.Downloader.DownloadFinishEvent -= value;
    }

    /// <summary>The URL of the folder that holds the bundles.</summary>
    [OutlivesRestart] public static string DownloadingURL { get; set; } = "";

    /// <summary>Sent along with the request for the server's manifest.</summary>
    [OutlivesRestart] public static string AssetVersion { get; set; } = "";

    /// <summary>Accepts any version of a bundle that is on disk and never downloads one.</summary>
    [OutlivesRestart] public static bool IgnoreHashCheck { get; set; }

    /// <summary>Kept for the scripts; nothing depends on it.</summary>
    [OutlivesRestart] public static string[] ActiveVariants { get; set; } = [];

    public static BundleManifest? Manifest => Current.Bundles.Manifest;

    public static bool HasManifest => Manifest != null;

    /// <summary>The folder of downloaded bundles; created on demand, since scripts may put files of their own into it.</summary>
    public static string CachePath
    {
        get
        {
            Directory.CreateDirectory(Current.Cache.CachePath);
            return Current.Cache.CachePath;
        }
    }

    /// <summary>Kept for the scripts; nothing depends on it.</summary>
    public static void SetIsUseOBB(bool flag) => isUseObb = flag;

    public static bool GetIsUseOBB() => isUseObb;

    /// <param name="loadCount">How many bundles load concurrently while the queue is short.</param>
    /// <param name="writeCount">How many downloaded files may be written in one frame.</param>
    public static void SetAssetBundleLoadMaxCount(int loadCount, int writeCount) => (MaxLoadingCount, MaxWriteCount) = (loadCount, writeCount);

    /// <summary>Deletes all downloaded bundles. Those that are open stay so.</summary>
    public static void ClearCache() => Current.Cache.ClearCache();

    /// <summary>Lets the manifest of a new package take the place of the downloaded one.</summary>
    internal static void DropDownloadedManifest() => Current.Cache.DeleteManifest();

    /// <summary>The version string that was saved last, or the one that shipped with the game.</summary>
    public static string LoadVersion() => Current.Cache.LoadVersion();

    public static void SaveVersion(string version) => Current.Cache.SaveVersion(version);

    /// <summary>Whether a bundle file shipped with the game.</summary>
    public static bool ExistedInStreaming(string filePath) => Current.Cache.ExistedInStreaming(filePath);

    /// <summary>Whether the manifest's version of a bundle is on disk.</summary>
    public static bool IsVersionCached(string bundle) => Manifest is { } manifest && IsVersionCached(bundle, manifest.GetHash(bundle));

    public static bool IsVersionCached(string bundle, Hash128 hash) => Current.Loader.IsLocalCached(bundle, hash);

    /// <summary>The transitive dependencies of a bundle.</summary>
    public static string[] GetDependBundles(string bundle) => Manifest.OrNull()?.GetAllDependencies(bundle) ?? [];

    /// <summary>
    /// Releases one reference on a bundle, which is unloaded a little later if it was the last. Has no effect while the bundle is loading,
    /// unless a load from it has failed.
    /// </summary>
    /// <returns>Whether the bundle is known.</returns>
    public static bool UnloadAsseBundle(string bundle) => Current.Bundles.UnloadAsseBundle(bundle);

    /// <summary>Unloads all bundles without references now.</summary>
    public static void UnloadAllUnUsedAssetBundle() => Current.Bundles.UnloadAllUnusedAssetBundle();

    /// <summary>Runs once per frame. The scheduler calls it once the local manifest was asked for.</summary>
    public static void Update() => Current.Update();

    /// <summary>Shuts the bundle system down once all running loads have ended. Loaded objects stay with whoever uses them.</summary>
    /// <returns>A wait instruction that ends when the shutdown is complete.</returns>
    public static WaitInstruction Dispose() => Current.ShutDown();
}
