namespace Engine;

/// <summary>Tracks a scheduled job. A default handle counts as completed.</summary>
public readonly struct JobHandle
{
    private readonly JobRun? run;
    private readonly int generation;

    internal JobHandle(JobRun run, int generation)
    {
        this.run = run;
        this.generation = generation;
    }

    /// <summary>Polls without blocking. Read the results only after <see cref="Complete"/>.</summary>
    public bool IsCompleted => run is null || run.HasEnded(generation);

    /// <summary>Runs the remaining items on the calling thread and blocks until all are done. Safe to call again.</summary>
    public void Complete() => run?.Complete(generation);
}
