using Player.Device;

namespace Player;

/// <summary>Tells players why no script runs, who would otherwise sit before a black window. The game goes on behind it, and a restart closes it.</summary>
internal sealed class StartNotice : IDisposable
{
    /// <summary>For so many seconds a hot fix, or the scripts from before an update, may still start the game.</summary>
    private const float TimeToRecover = 3f;

    private Brennik.GameRoot? root;
    private string? reason;
    private float due;

    public StartNotice() => Log.Written += NoteReason;

    /// <summary>Call it after each frame.</summary>
    public void Update()
    {
        FollowRoot();
        if (!Brennik.GameRoot.HasStartFailed)
            due = Time.RealNow + TimeToRecover;
        if (Time.RealNow < due)
            return;
        due = float.PositiveInfinity;
        DeviceScreen.Show(new DeviceDialog("The game could not start", reason ?? "Its scripts don't run.")
        {
            Yes = ("Quit", Application.Quit),
            No = ("Go on", static () => { }),
        });
    }

    public void Dispose() => Log.Written -= NoteReason;

    /// <summary>The first exception is the one that has ended the start, if that has failed.</summary>
    private void NoteReason(string message, string trace, LogKind kind)
    {
        FollowRoot();
        if (kind == LogKind.Exception)
            reason ??= message;
    }

    /// <summary>Each start has a root of its own.</summary>
    private void FollowRoot()
    {
        if (!ReferenceEquals(root, Brennik.GameRoot.Instance))
            (root, reason, due) = (Brennik.GameRoot.Instance, null, Time.RealNow + TimeToRecover);
    }
}
