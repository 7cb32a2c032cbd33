namespace Engine;

/// <summary>Runs work on many items on the other processors while the main thread goes on.</summary>
public static class Jobs
{
    /// <summary>Starts a job. Its record is copied now; arrays in it are shared, and nobody else may write them until it is done.</summary>
    /// <param name="job">What to do with each item.</param>
    /// <param name="count">The number of items.</param>
    /// <param name="batchSize">How many a worker takes at a time.</param>
    public static JobHandle Schedule<T>(in T job, int count, int batchSize = 32) where T : struct, IParallelJob =>
        count > 0 ? JobRun<T>.Take(job).Start(count, Math.Max(batchSize, 1)) : default;
}
