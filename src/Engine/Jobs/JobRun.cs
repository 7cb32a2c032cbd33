namespace Engine;

/// <summary>
/// The state of one scheduled job. It completes when all items are done, but returns to the pool only when the last worker
/// has left it, because a worker may join after the work has run out.
/// </summary>
internal abstract class JobRun
{
    private int generation;
    private int count;
    private int batchSize;
    private int next;
    private int remaining;

    /// <summary>The threads that have joined, and one more while the job is in the queue.</summary>
    private int workers;
    private bool hasFailed;

    public bool HasEnded(int generation) => Volatile.Read(ref remaining) == 0 || generation != Volatile.Read(ref this.generation);

    public JobHandle Start(int count, int batchSize)
    {
        var handle = Reset(count, batchSize);
        JobQueue.Shared.Add(this);
        return handle;
    }

    public void RunInline(int count)
    {
        Reset(count, count);
        Execute();
    }

    private JobHandle Reset(int count, int batchSize)
    {
        this.count = remaining = count;
        this.batchSize = batchSize;
        next = 0;
        hasFailed = false;
        var handle = new JobHandle(this, ++generation);
        Volatile.Write(ref workers, 1);
        return handle;
    }

    public void Complete(int generation)
    {
        if (HasEnded(generation))
            return;
        if (TryJoin())
            Execute();
        for (var wait = new SpinWait(); !HasEnded(generation);)
            wait.SpinOnce(sleep1Threshold: -1);
    }

    /// <summary>Works on the job until it has no more items to hand out, then leaves it. The calling thread must have joined.</summary>
    public void Execute()
    {
        // Each worker wakes the next one, so a short job wakes no more threads than it needs.
        if (Volatile.Read(ref next) + batchSize < count && Volatile.Read(ref workers) <= Environment.ProcessorCount)
            JobQueue.Shared.WakeWorker();
        for (int start; (start = Interlocked.Add(ref next, batchSize) - batchSize) < count;)
        {
            var end = Math.Min(start + batchSize, count);
            for (var index = start; index < end; index++)
                index = Run(index, end);
            Interlocked.Add(ref remaining, start - end);
        }
        if (JobQueue.Shared.Remove(this))
            Interlocked.Decrement(ref workers);
        if (Interlocked.Decrement(ref workers) == 0)
            Release();
    }

    /// <summary>Executes the items from start to end; returns the end, or the index of the item that threw.</summary>
    protected abstract int Run(int start, int end);

    /// <summary>Returns this instance to the pool after the last worker has left.</summary>
    protected abstract void Release();

    protected void ReportFailure(Exception exception)
    {
        if (!Interlocked.Exchange(ref hasFailed, true))
            Log.Exception(exception);
    }

    /// <summary>Fails when no worker is left, because the instance may already have been reused for another job.</summary>
    public bool TryJoin()
    {
        for (int current; (current = Volatile.Read(ref workers)) > 0;)
        {
            if (Interlocked.CompareExchange(ref workers, current + 1, current) == current)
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
        var localJob = job;
        var index = start;
        try
        {
            for (; index < end; index++)
                localJob.Execute(index);
        }
        catch (Exception e)
        {
            ReportFailure(e);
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
