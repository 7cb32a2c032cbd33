namespace Brennik;

/// <summary>Limits the number of concurrent downloads and queues the rest.</summary>
internal sealed class AssetBundleDownloader(int workerCount)
{
    private readonly LinkedList<DownloadedBundle> pendingQueue = new();
    private readonly List<DownloadedBundle> workingList = [];
    private int writeCountInTime;

    /// <summary>Raised with the URL whenever a transfer starts, including each retry.</summary>
    public event Action<string>? DownloadStartEvent;

    /// <summary>Raised with the URL whenever a transfer has ended, whether or not it succeeded.</summary>
    public event Action<string>? DownloadFinishEvent;

    /// <param name="task">The download.</param>
    /// <param name="isRetry">The download has had its turn, so it goes before those that wait for a worker.</param>
    public void Start(DownloadedBundle task, bool isRetry = false)
    {
        if (workingList.Count < workerCount)
            StartTask(task);
        else if (isRetry)
            pendingQueue.AddFirst(task);
        else
            pendingQueue.AddLast(task);
    }

    /// <summary>Gives the worker slot of a transfer that has ended to the next download.</summary>
    public void Complete(DownloadedBundle task)
    {
        workingList.Remove(task);
        DownloadFinishEvent.Raise(task.Location);
        while (workingList.Count < workerCount && pendingQueue.First is { } next)
        {
            pendingQueue.RemoveFirst();
            StartTask(next.Value);
        }
    }

    /// <summary>Forgets the downloads that wait for a worker.</summary>
    public void Clear() => pendingQueue.Clear();

    /// <returns>False if enough files were written in this frame.</returns>
    public bool TryTakeWrite()
    {
        if (writeCountInTime >= AssetManager.MaxWriteCount)
            return false;
        writeCountInTime++;
        return true;
    }

    public void ClearWriteCountLimit() => writeCountInTime = 0;

    private void StartTask(DownloadedBundle task)
    {
        task.StartDownload();
        workingList.Add(task);
        DownloadStartEvent.Raise(task.Location);
    }
}
