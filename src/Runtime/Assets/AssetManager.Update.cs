using System.Collections;

namespace Brennik;

// Prefetching: downloading bundles before they are needed.
public static partial class AssetManager
{
    /// <summary>Receives the progress of a download.</summary>
    /// <param name="progress">From 0 to 1.</param>
    /// <param name="downloadSpeed">Bytes per second.</param>
    /// <param name="bytesDownloaded">The bytes received so far.</param>
    /// <param name="contentLength">Always 0: the sizes are in the size list.</param>
    public delegate void UpdateDelegate(float progress, int downloadSpeed, int bytesDownloaded, int contentLength);

    /// <summary>Lists the bundle and its dependencies, leaving out those that are already on disk.</summary>
    public static List<string> GetBundlesWithoutCached(string assetBundleName) => Current.Bundles.GetBundlesWithoutCached(assetBundleName);

    /// <summary>Downloads the manifest's version of a bundle without opening it.</summary>
    public static WaitUpdateAssetBundle UpdateBundle(string bundleName) =>
        UpdateBundle(bundleName, Manifest is { } manifest ? manifest.GetHash(bundleName) : default);

    public static WaitUpdateAssetBundle UpdateBundle(string bundleName, Hash128 hash) => Current.Loader.UpdateBundle(bundleName, hash);

    public static void UpdateBundle(string bundleName, UpdateDelegate update, Action<string?> complete) =>
        Scheduler.RunCoroutine(Complete(UpdateBundle(bundleName), update, complete));

    /// <param name="bundleName">The bundle.</param>
    /// <param name="hash">Its version.</param>
    /// <param name="update">Called in every frame until the end.</param>
    /// <param name="complete">Gets the error, or null.</param>
    public static void UpdateBundle(string bundleName, Hash128 hash, UpdateDelegate update, Action<string?> complete) =>
        Scheduler.RunCoroutine(Complete(UpdateBundle(bundleName, hash), update, complete));

    /// <summary>Fetches the sizes of all bundles on the server.</summary>
    public static WaitLoadFileInfo LoadFileInfo()
    {
        Log.Assert(DownloadingURL.Length > 0);
        return Current.FileInfo.Load(DownloadingURL.TrimEnd('/') + "/file_info.txt");
    }

    public static void LoadFileInfo(Action<string?, AssetBundleFileInfo> complete)
    {
        Scheduler.RunCoroutine(Run());

        IEnumerator Run()
        {
            var waiting = LoadFileInfo();
            yield return waiting;
            complete(waiting.Error, waiting.FileInfo);
        }
    }

    private static IEnumerator Complete(WaitUpdateAssetBundle waiting, UpdateDelegate update, Action<string?> complete)
    {
        if (waiting.StillWaiting)
        {
            var listener = Scheduler.AddFrameListener(
                () => update(waiting.Progress, waiting.DownloadSpeed, waiting.BytesDownloaded, waiting.ContentLength), Lifetime.Game);
            try
            {
                yield return waiting;
            }
            finally
            {
                Scheduler.RemoveFrameListener(listener);
            }
        }
        complete(waiting.Error);
    }
}
