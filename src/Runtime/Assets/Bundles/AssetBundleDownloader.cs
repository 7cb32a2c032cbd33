namespace Brennik;

/// <summary>Limits the number of concurrent downloads and queues the rest.</summary>
internal sealed class AssetBundleDownloader(int workerCount)
{
    private readonly Queue<AssetBundleLoadTask> pendingQueue = new();
    private readonly List<AssetBundleLoadTask> workingList = [];
    private int maxWriteCountInTime = 5;
    private int writeCountInTime;

    /// <summary>Raised with the URL whenever a transfer starts, including each retry.</summary>
    public event Action<string>? DownloadStartEvent;

    /// <summary>Raised with the URL whenever a transfer has ended, whether or not it succeeded.</summary>
    public event Action<string>? DownloadFinishEvent;

    /// <summary>Sets how many downloaded files may be written in one frame.</summary>
    public void SetMaxWriteCountLimit(int value) => maxWriteCountInTime = value;

    public void Start(AssetBundleLoadTask task)
    {
        if (workingList.Count < workerCount)
            StartTask(task);
        else
            pendingQueue.Enqueue(task);
    }

    /// <summary>Frees the worker slot of a finished transfer, or retries the transfer in the same slot.</summary>
    public void Complete(AssetBundleLoadTask task, bool isTryReDownload)
    {
        workingList.Remove(task);
        Raise(DownloadFinishEvent, task.Url);
        if (isTryReDownload)
        {
            StartTask(task);
            return;
        }
        while (workingList.Count < workerCount && pendingQueue.TryDequeue(out var next))
            StartTask(next);
    }

    /// <returns>False if enough files were written in this frame.</returns>
    public bool TryTakeWrite()
    {
        if (writeCountInTime >= maxWriteCountInTime)
            return false;
        writeCountInTime++;
        return true;
    }

    public void ClearWriteCountLimit() => writeCountInTime = 0;

    private void StartTask(AssetBundleLoadTask task)
    {
        task.StartDownload();
        workingList.Add(task);
        Raise(DownloadStartEvent, task.Url);
    }

    /// <summary>Logs a listener's exception, so that it can't stall the download.</summary>
    private static void Raise(Action<string>? listeners, string url)
    {
        try
        {
            listeners?.Invoke(url);
        }
        catch (Exception e)
        {
            Log.Exception(e);
        }
    }
}
