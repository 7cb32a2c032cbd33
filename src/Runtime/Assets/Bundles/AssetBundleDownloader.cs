namespace Brennik;

/// <summary>Runs a few downloads at once and lets the others wait for their turn.</summary>
internal sealed class AssetBundleDownloader(int workerCount)
{
    private readonly Queue<AssetBundleLoadTask> pendingQueue = new();
    private readonly List<AssetBundleLoadTask> workingList = [];
    private int writeCountInTime;

    /// <summary>Raised with the address whenever a transfer starts, also for each new try.</summary>
    public event Action<string>? DownloadStartEvent;

    /// <summary>Raised with the address whenever a transfer has ended, well or badly.</summary>
    public event Action<string>? DownloadFinishEvent;

    /// <summary>How many downloaded files may be written in one frame.</summary>
    public int MaxWriteCount { private get; set; } = 5;

    public void Start(AssetBundleLoadTask task)
    {
        if (workingList.Count < workerCount)
            StartTask(task);
        else
            pendingQueue.Enqueue(task);
    }

    /// <summary>Takes the worker of a task whose transfer has ended, or lets it try again with the same one.</summary>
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
        if (writeCountInTime >= MaxWriteCount)
            return false;
        writeCountInTime++;
        return true;
    }

    public void ResetWriteCount() => writeCountInTime = 0;

    private void StartTask(AssetBundleLoadTask task)
    {
        task.StartDownload();
        workingList.Add(task);
        Raise(DownloadStartEvent, task.Url);
    }

    /// <summary>A listener that fails must not keep a download from going on.</summary>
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
