using System.Globalization;

namespace Brennik;

/// <summary>Downloads a bundle, verifies it and stores it in the cache. Without a hash it is the manifest's.</summary>
/// <param name="cache">Where the file goes.</param>
/// <param name="downloader">Starts the transfers.</param>
/// <param name="url">The address, where the server has the version of its own manifest.</param>
/// <param name="versionUrl">The address at which this version stays when the server gets another one; the same for a manifest.</param>
/// <param name="bundleName">The bundle.</param>
/// <param name="hash">Its version.</param>
/// <param name="patience">Seconds for which a server is asked again that can't be reached; infinity if the game can't do without.</param>
internal sealed class DownloadedBundle(
    AssetBundleCache cache, AssetBundleDownloader downloader, string url, string versionUrl, string bundleName, Hash128 hash, float patience)
    : AssetBundleLoadTask(bundleName, hash, url)
{
    private const int MaxRetries = 6;

    // Status codes.
    private const int PartialContent = 206;
    private const int RangeNotSatisfiable = 416;

    /// <summary>Seconds before the first retry. Each further pause is twice as long, so that six retries take 12.6 seconds.</summary>
    private const float FirstPause = 0.2f;

    /// <summary>Null while the task waits for a worker or between two attempts.</summary>
    private HttpRequest? www;

    private SpeedMeter speed = new();
    private long bytesDownloaded;
    private bool hasStalled;
    private string address = url;

    /// <summary>Says so if the server has got another version since the manifest came. It may have kept this one, too.</summary>
    private string? otherVersion;

    /// <summary>What arrived before the connection broke. The next attempt asks for the rest.</summary>
    private byte[] begun = [];

    private float begunProgress;

    public float Progress => IsOver && Error is null ? 1f : begunProgress + (1f - begunProgress) * (www?.Progress ?? 0f);

    public int DownloadSpeed => speed.BytesPerSecond;

    public int BytesDownloaded => (int)Math.Min(bytesDownloaded, int.MaxValue);

    /// <summary>The downloader has a worker for the next attempt.</summary>
    public void StartDownload()
    {
        bytesDownloaded = begun.Length;
        var isNeeded = float.IsPositiveInfinity(patience);
        www = new HttpRequest(address)
        {
            // If the game can do without, both attempts together take no longer.
            StallTimeout = HostSettings.Current.DownloadStallSeconds / (isNeeded ? 1f : 2f),
            ConnectTimeout = isNeeded ? 0f : patience,
        };
        if (begun.Length > 0)
            www.SetHeader("Range", $"bytes={begun.Length}-");
        www.Send();
    }

    protected override IEnumerator<object?> Load()
    {
        var start = Time.RealNow;
        for (var retries = 0; ; retries++)
        {
            string? error;
            downloader.Start(this, isRetry: retries > 0);
            try
            {
                for (; www is not { IsDone: true }; UpdateProgress())
                    yield return null;
                error = Location.Length == 0 ? $"There is no AssetManager.DownloadingURL to fetch the bundle {AssetBundleName} from."
                    : www.IsHttpError ? www.ResponseCode.ToString(CultureInfo.InvariantCulture) : www.Error;
                if (error is null)
                {
                    while (!downloader.TryTakeWrite())
                    {
                        // The next one in the queue needn't wait for the disk.
                        downloader.Complete(this);
                        yield return null;
                    }
                    var (first, rest) = (Begun, www.Data);
                    var storing = Task.Run(() => Store(Join(first, rest)));
                    while (!storing.IsCompleted)
                        yield return null;
                    error = storing.GetAwaiter().GetResult();
                    if (error is null && !File.Exists(cache.GetCachePath(AssetBundleName, Hash)))
                        error = "The cache was cleared just then.";
                }
                KeepWhatArrived();
                if (error is not null && !MayRetry(retries, Time.RealNow - start))
                    Error = $"http load error: {Location} {otherVersion ?? error}";
            }
            finally
            {
                www?.Dispose();
                www = null;
                // After an abort it would start the next download.
                if (Error != AssetManager.ShutDown)
                    downloader.Complete(this);
            }
            if (error is null)
                cache.MarkVerified(cache.GetCachePath(AssetBundleName, Hash));
            if (error is null || Error is not null)
                yield break;
            for (var end = Time.RealNow + PauseAfter(retries); Time.RealNow < end;)
                yield return null;
        }
    }

    private static byte[] Join(byte[] first, byte[] rest) => first.Length == 0 ? rest : [.. first, .. rest];

    private static float PauseAfter(int retries) => FirstPause * (1 << retries);

    /// <summary>Whether another attempt may help.</summary>
    /// <param name="retries">How many there were.</param>
    /// <param name="time">Seconds since the first attempt.</param>
    private bool MayRetry(int retries, float time)
    {
        if (retries == MaxRetries || Location.Length == 0 || www!.IsTooLong)
            return false;
        // The second time it has used up all the time that a caller can be asked to wait.
        if (www.HasStalled)
            return !hasStalled && (hasStalled = true);
        // A connection that breaks or a busy server says nothing about the version: the next attempt goes on where it was.
        if (otherVersion is not null && !www.IsNetworkError && www.ResponseCode is < 500 and not RangeNotSatisfiable)
        {
            // A cache that is a little behind gets this version soon, and where none is in between it has an address of its own.
            address = address == versionUrl ? Location : versionUrl;
            return retries == 0 || time + PauseAfter(retries) < patience;
        }
        // The server isn't there, or it has no manifest.
        return www.Error is not null && !www.IsUnreachable || time + PauseAfter(retries) < patience;
    }

    /// <summary>What came before the present response; nothing if the server has sent all from the start.</summary>
    private byte[] Begun => www!.ResponseCode == PartialContent ? begun : [];

    private void KeepWhatArrived()
    {
        // Without an answer or with an error it is still of use. A manifest has no hash that would tell whether the parts belong together.
        if (www!.ResponseCode is 0 or >= 400 and not RangeNotSatisfiable || !Hash.IsValid)
            return;
        begun = www.IsNetworkError ? Join(Begun, www.PartialData) : [];
        begunProgress = begun.Length > 0 ? Progress : 0f;
    }

    private void UpdateProgress()
    {
        if (www is null)
            return;
        var received = Begun.Length + (long)www.BytesReceived;
        speed.UpdateSampleSpeed(received - bytesDownloaded);
        bytesDownloaded = received;
    }

    /// <summary>Verifies the content and writes it to the cache. Runs on a worker.</summary>
    /// <returns>What is wrong with the content.</returns>
    private string? Store(byte[] body)
    {
        // A manifest may be asked for by a name with a hash, too.
        var expected = Hash.IsValid ? Hash : AssetBundleCache.HashIn(AssetBundleName);
        if (expected.IsValid && Hash128.Of(body) != expected)
            return otherVersion = $"The content does not have the hash {expected}.";
        using var file = cache.CreateFile(AssetBundleName, Hash);
        file.Write(body);
        file.Close();
        if (!Hash.IsValid && !BundleManifest.IsIn(file.TemporaryPath))
            return "The content is not a bundle with a manifest.";
        cache.Commit(file);
        return null;
    }
}
