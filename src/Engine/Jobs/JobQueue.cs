namespace Engine;

/// <summary>
/// The jobs that still have items to hand out. A worker picks its job only when it starts, so a busy thread pool keeps no
/// finished job from being reused.
/// </summary>
internal sealed class JobQueue : IThreadPoolWorkItem
{
    public static readonly JobQueue Shared = new();

    private readonly List<JobRun> open = [];

    /// <summary>Workers that were asked for and haven't started yet.</summary>
    private int pendingWorkers;

    public void Add(JobRun run)
    {
        lock (open)
            open.Add(run);
        WakeWorker();
    }

    /// <returns>False if the job wasn't in the queue.</returns>
    public bool Remove(JobRun run)
    {
        lock (open)
            return open.Remove(run);
    }

    public void WakeWorker()
    {
        lock (open)
        {
            if (pendingWorkers >= Environment.ProcessorCount)
                return;
            pendingWorkers++;
        }
        ThreadPool.UnsafeQueueUserWorkItem(this, preferLocal: false);
    }

    void IThreadPoolWorkItem.Execute()
    {
        lock (open)
            pendingWorkers--;
        while (JoinOldest() is { } run)
            run.Execute();
    }

    private JobRun? JoinOldest()
    {
        lock (open)
            return open.Count > 0 && open[0].TryJoin() ? open[0] : null;
    }
}
