namespace Engine;

/// <summary>
/// One run of a job. It has ended when all its items are done; it is used again once the last worker has left it, since one
/// that found nothing to do may come late.
/// </summary>
internal abstract class JobRun : IThreadPoolWorkItem
{
    private int ticket;
    private int count;
    private int batchSize;
    private int next;
    private int left;
    private int workers;
    private bool hasFailed;

    public bool HasEnded(int ticket) => Volatile.Read(ref left) == 0 || ticket != Volatile.Read(ref this.ticket);

    public JobHandle Start(int count, int batchSize)
    {
        this.count = left = count;
        this.batchSize = batchSize;
        next = 0;
        hasFailed = false;
        var handle = new JobHandle(this, ++ticket);
        Volatile.Write(ref workers, 1);
        ThreadPool.UnsafeQueueUserWorkItem(this, preferLocal: false);
        return handle;
    }

    public void Complete(int ticket)
    {
        if (HasEnded(ticket))
            return;
        if (TryJoin())
            Execute();
        for (var wait = new SpinWait(); !HasEnded(ticket);)
            wait.SpinOnce(sleep1Threshold: -1);
    }

    public void Execute()
    {
        // Each worker calls the next one, so a short job doesn't wake more than it needs.
        if (Volatile.Read(ref next) + batchSize < count && Volatile.Read(ref workers) < Environment.ProcessorCount && TryJoin())
            ThreadPool.UnsafeQueueUserWorkItem(this, preferLocal: false);
        for (int start; (start = Interlocked.Add(ref next, batchSize) - batchSize) < count;)
        {
            var end = Math.Min(start + batchSize, count);
            for (var index = start; index < end; index++)
                index = Run(index, end);
            Interlocked.Add(ref left, start - end);
        }
        if (Interlocked.Decrement(ref workers) == 0)
            Release();
    }

    /// <summary>Does the items from start to end; returns the end, or the item that failed.</summary>
    protected abstract int Run(int start, int end);

    /// <summary>Nobody works here any more: the run is free for another one.</summary>
    protected abstract void Release();

    protected void Report(Exception exception)
    {
        if (!Interlocked.Exchange(ref hasFailed, true))
            Log.Exception(exception);
    }

    /// <summary>Without workers the run may already belong to somebody else.</summary>
    private bool TryJoin()
    {
        for (int present; (present = Volatile.Read(ref workers)) > 0;)
        {
            if (Interlocked.CompareExchange(ref workers, present + 1, present) == present)
                return true;
        }
        return false;
    }
}

/// <inheritdoc cref="JobRun"/>
internal sealed class JobRun<T> : JobRun where T : struct, IParallelJob
{
    private static readonly Stack<JobRun<T>> Free = new();

    private T job;

    public static JobRun<T> Take(in T job)
    {
        JobRun<T>? run;
        lock (Free)
            Free.TryPop(out run);
        run ??= new JobRun<T>();
        run.job = job;
        return run;
    }

    protected override int Run(int start, int end)
    {
        var own = job;
        var index = start;
        try
        {
            for (; index < end; index++)
                own.Execute(index);
        }
        catch (Exception e)
        {
            Report(e);
        }
        return index;
    }

    protected override void Release()
    {
        job = default;
        lock (Free)
            Free.Push(this);
    }
}
