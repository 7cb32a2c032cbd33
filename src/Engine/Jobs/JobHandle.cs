namespace Engine;

/// <summary>Tells when a scheduled job is done. One that was never scheduled is.</summary>
public readonly struct JobHandle
{
    private readonly JobRun? run;
    private readonly int ticket;

    internal JobHandle(JobRun run, int ticket)
    {
        this.run = run;
        this.ticket = ticket;
    }

    /// <summary>Doesn't wait. Results are there to be read after <see cref="Complete"/>.</summary>
    public bool IsCompleted => run is null || run.HasEnded(ticket);

    /// <summary>Helps with what is left and waits for the rest. Harmless when repeated.</summary>
    public void Complete() => run?.Complete(ticket);
}
