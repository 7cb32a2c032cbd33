using System.Diagnostics;

namespace Brennik;

/// <summary>The load of one bundle: a download that is verified, written to the cache and then opened, or a file that is being opened.</summary>
internal sealed class AssetBundleLoadTask
{
    private const int MaxRetries = 6;

    /// <summary>How often a download is retried if another version of the bundle is on disk, which takes 3 seconds.</summary>
    private const int MaxRetriesOfUpdate = 4;

    /// <summary>The fraction of the stall timeout for which those wait who can do without the download; 5 seconds by default.</summary>
    private const float UsualPatience = 1f / 6f;

    /// <summary>The same after a failure. A game that starts waits that long again and again.</summary>
    private const float PatienceAfterFailure = 1f / 15f;

    /// <summary>Seconds before the first retry. Each further pause is twice as long, so that six retries take 12.6 seconds.</summary>
    private const float FirstPause = 0.2f;

    private readonly AssetBundleCache? cache;
    private readonly AssetBundleDownloader? downloader;
    private readonly string localPath = "";
    private readonly bool hasOtherVersion;
    private Task<bool>? verifying;
    private HttpRequest? www;
    private Task<AtomicFile>? writing;
    private BundleOpenRequest? request;
    private SpeedMeter speed = new();
    private AtomicFile? manifestFile;
    private long bytesDownloaded;
    private long startTime;
    private int tryReDownloadCount;
    private float? retryTime;
    private bool isStored;

    /// <summary>A bundle that was opened synchronously.</summary>
    public AssetBundleLoadTask(string bundleName, Hash128 hash, Bundle bundle)
    {
        AssetBundleName = bundleName;
        Hash = hash;
        AssetBundle = bundle;
    }

    /// <summary>A file on disk that is being opened.</summary>
    public AssetBundleLoadTask(AssetBundleCache cache, string path, string bundleName, Hash128 hash)
    {
        this.cache = cache;
        localPath = path;
        if (cache.NeedsVerifying(path))
            verifying = Task.Run(() => BundleFileCheck.IsIntact(path));
        else
            request = Bundle.OpenAsync(path);
        AssetBundleName = bundleName;
        Hash = hash;
    }

    /// <summary>A download, which its downloader starts. Without a hash it is the manifest's bundle.</summary>
    public AssetBundleLoadTask(AssetBundleCache cache, AssetBundleDownloader downloader, string url, string bundleName, Hash128 hash)
    {
        this.cache = cache;
        this.downloader = downloader;
        Url = url;
        AssetBundleName = bundleName;
        Hash = hash;
        hasOtherVersion = cache.Find(bundleName, hash, ignoreHashCheck: hash.IsValid).Length > 0;
    }

    public string Url { get; } = "";

    public string AssetBundleName { get; }

    public Hash128 Hash { get; }

    public Bundle? AssetBundle { get; private set; }

    public string? Error { get; private set; }

    /// <summary>The task only downloads the file and doesn't open it.</summary>
    public bool UpdateOnly { get; set; }

    /// <summary>The task fetches the bundle from the server.</summary>
    public bool IsDownload => downloader is not null;

    /// <summary>Another version of the bundle is on disk, so nobody should wait long for this one.</summary>
    public bool IsDispensable => hasOtherVersion && !UpdateOnly;

    /// <summary>The download gets nowhere, so nobody should wait for it who can do without.</summary>
    public bool IsStuck { get; private set; }

    private float Patience => (downloader!.HasLastFailed ? PatienceAfterFailure : UsualPatience) * HostSettings.Current.DownloadStallSeconds;

    /// <summary>The download is queued or running.</summary>
    public bool Updating => IsDownload && !isStored && Error is null;

    /// <summary>A download-only task has stored its file.</summary>
    public bool IsStoredOnly => UpdateOnly && isStored;

    /// <summary>The cached file was corrupt and has been deleted; a new task will find another copy.</summary>
    public bool HasDroppedCorruptFile { get; private set; }

    public float Progress => isStored ? 1f : www?.Progress ?? 0f;

    public int DownloadSpeed => speed.BytesPerSecond;

    public int BytesDownloaded => (int)Math.Min(bytesDownloaded, int.MaxValue);

    public void StartDownload()
    {
        bytesDownloaded = 0;
        startTime = Stopwatch.GetTimestamp();
        www = new HttpRequest(Url) { StallTimeout = IsDispensable ? Patience : HostSettings.Current.DownloadStallSeconds }.Send();
    }

    /// <summary>The task has succeeded or failed.</summary>
    public bool IsOver => Error is not null || !ReferenceEquals(AssetBundle, null) || IsStoredOnly || HasDroppedCorruptFile;

    /// <summary>Runs once per frame.</summary>
    public void Update()
    {
        try
        {
            if (verifying is not null)
                UpdateVerifying();
            else if (writing is not null)
                UpdateWriting();
            else if (www is not null)
                UpdateDownload();
            else if (request is not null)
                UpdateRequest();
            else if (retryTime <= Time.RealNow)
                Retry();
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Error = e.Message;
        }
    }

    /// <summary>Ends the task; a bundle that is still being opened is closed again.</summary>
    public void Abort()
    {
        Error ??= AssetManager.ShutDown;
        www?.Dispose();
        writing?.ContinueWith(static written => written.Result.Dispose(), TaskContinuationOptions.OnlyOnRanToCompletion);
        manifestFile?.Dispose();
        if (request is not null)
            request.Completed += static opening => ((BundleOpenRequest)opening).Bundle.OrNull()?.Close(destroyObjects: true);
    }

    private void UpdateVerifying()
    {
        if (!verifying!.IsCompleted)
            return;
        var isIntact = verifying.Result;
        verifying = null;
        if (isIntact)
        {
            cache!.MarkVerified(localPath);
            request = Bundle.OpenAsync(localPath);
        }
        else if (cache!.DropCorruptFile(localPath, AssetBundleName, Hash))
        {
            HasDroppedCorruptFile = true;
        }
        else
        {
            Error = AssetBundleCache.CorruptFileError(AssetBundleName, Hash);
        }
    }

    private void UpdateDownload()
    {
        var received = (long)www!.BytesReceived;
        speed.UpdateSampleSpeed(received - bytesDownloaded);
        bytesDownloaded = received;
        if (!www.IsDone)
        {
            if (received == 0 && Patience is > 0f and var patience && Stopwatch.GetElapsedTime(startTime).TotalSeconds > patience)
                NoteStuck();
            return;
        }
        if (www.Error is { } error)
        {
            TryAgain($"http load error: {Url} {(www.IsHttpError ? www.ResponseCode : error)}");
            return;
        }
        if (!downloader!.TryTakeWrite())
        {
            // The next one in the queue needn't wait for the disk.
            downloader.Complete(this);
            return;
        }
        var body = www.Data;
        writing = Task.Run(() => Store(body));
    }

    /// <summary>Runs on a worker.</summary>
    private AtomicFile Store(byte[] body)
    {
        if (Hash.IsValid && Hash128.Of(body) != Hash)
            throw new InvalidDataException($"http load error: {Url} The content does not have the hash {Hash}.");
        var file = StagingFolder.CreateFile(cache!.GetCachePath(AssetBundleName, Hash));
        try
        {
            file.Write(body);
            // A manifest has no hash to verify, so it replaces the old one only after it has been parsed.
            if (Hash.IsValid)
                file.Commit();
            else
                file.Close();
            return file;
        }
        catch
        {
            file.Dispose();
            throw;
        }
    }

    private void UpdateWriting()
    {
        if (!writing!.IsCompleted)
            return;
        var written = writing;
        writing = null;
        if (written.Exception?.InnerException is { } failure)
        {
            // A disk that is full or read-only stays so.
            if (failure is InvalidDataException)
                TryAgain(failure.Message);
            else
                FailDownload(failure.Message);
            return;
        }
        isStored = true;
        downloader!.HasLastFailed = false;
        if (!Hash.IsValid)
            manifestFile = written.Result;
        else
            cache!.MarkVerified(cache.GetCachePath(AssetBundleName, Hash));
        if (UpdateOnly)
            manifestFile?.Dispose();
        else
            UpdateComplete();
        EndTransfer();
    }

    /// <summary>Opens the stored file, unless the cache has been cleared since it was written.</summary>
    private void UpdateComplete()
    {
        var path = manifestFile?.TemporaryPath ?? cache!.GetCachePath(AssetBundleName, Hash);
        if (File.Exists(path))
        {
            request = Bundle.OpenAsync(path);
            return;
        }
        manifestFile?.Dispose();
        Error = Hash.IsValid ? $"The asset at: {Url} with hash {Hash} is not in the cache." : $"The asset at: {Url} is not in the cache.";
    }

    private void TryAgain(string error)
    {
        // A stalled attempt has already used up the time that a caller can be asked to wait.
        if (www!.HasStalled || www.IsTooLong || tryReDownloadCount >= CountRetries())
        {
            downloader!.HasLastFailed = true;
            FailDownload(error);
            return;
        }
        if (downloader!.HasLastFailed || tryReDownloadCount >= MaxRetriesOfUpdate)
            NoteStuck();
        EndTransfer();
        retryTime = Time.RealNow + FirstPause * (1 << tryReDownloadCount++);
    }

    private void NoteStuck() => IsStuck = downloader!.HasLastFailed = true;

    private void Retry()
    {
        retryTime = null;
        downloader!.Start(this, isRetry: true);
    }

    private int CountRetries()
    {
        if (Url.Length == 0)
            return 0;
        if (!IsDispensable)
            return MaxRetries;
        return downloader!.HasLastFailed ? 0 : MaxRetriesOfUpdate;
    }

    private void FailDownload(string error)
    {
        Error = error;
        EndTransfer();
    }

    private void EndTransfer()
    {
        www!.Dispose();
        www = null;
        downloader!.Complete(this);
    }

    private void UpdateRequest()
    {
        if (!request!.IsDone)
            return;
        if (manifestFile is not null)
            AdoptManifest(request.Bundle, manifestFile);
        else if (request.Bundle is { } bundle)
            AssetBundle = bundle;
        else
            FailToOpen();
    }

    private void FailToOpen()
    {
        cache!.DeleteCache(AssetBundleName, Hash);
        Error = AssetBundleCache.CorruptFileError(AssetBundleName, Hash);
    }

    private void AdoptManifest(Bundle? bundle, AtomicFile file)
    {
        using (file)
        {
            if (bundle != null && bundle.Load<BundleManifest>(BundleManifest.AssetName) != null)
            {
                file.Commit();
                AssetBundle = bundle;
                return;
            }
        }
        bundle.OrNull()?.Close(destroyObjects: true);
        Error = $"The asset at: {Url} is not a bundle with a manifest.";
    }
}
