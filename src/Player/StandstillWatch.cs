namespace Player;

/// <summary>Says so when no frame has ended for long, since the main thread can't log anything by itself then.</summary>
internal sealed class StandstillWatch : IDisposable
{
    private readonly TimeSpan patience;
    private readonly Timer timer;

    /// <param name="patience">How long a frame may take.</param>
    /// <param name="log">Where players find the message later, if the game keeps a log.</param>
    public StandstillWatch(TimeSpan patience, SessionLog? log)
    {
        this.patience = patience;
        timer = new Timer(_ =>
        {
            Log.Error($"The game has stood still for {patience.TotalSeconds} seconds, perhaps for an endless loop in a script. Ctrl+C twice ends it.");
            log?.Write();
        }, null, patience, Timeout.InfiniteTimeSpan);
    }

    public void EndFrame() => timer.Change(patience, Timeout.InfiniteTimeSpan);

    public void Dispose() => timer.Dispose();
}
