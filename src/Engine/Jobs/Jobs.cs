namespace Engine;

/// <summary>Schedules parallel-for jobs on the thread pool while the main thread continues.</summary>
public static class Jobs
{
    /// <summary>Starts a job. The struct is copied; arrays in it are shared and must not be written elsewhere until the job completes.</summary>
    /// <param name="job">What to do with each item.</param>
    /// <param name="count">The number of items.</param>
    /// <param name="batchSize">How many a worker takes at a time.</param>
    public static JobHandle Schedule<T>(in T job, int count, int batchSize = 32) where T : struct, IParallelJob =>
        count > 0 ? JobRun<T>.Take(job).Start(count, Math.Max(batchSize, 1)) : default;

    /// <summary>Runs a job and waits for it. A single batch runs on the calling thread without waking a worker.</summary>
    public static void Run<T>(in T job, int count, int batchSize = 32) where T : struct, IParallelJob
    {
        if (count > batchSize)
            Schedule(job, count, batchSize).Complete();
        else if (count > 0)
            JobRun<T>.Take(job).RunInline(count);
    }
}
