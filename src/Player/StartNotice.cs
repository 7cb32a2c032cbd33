using Player.Device;

namespace Player;

/// <summary>
/// Tells players why the game doesn't start, who would otherwise sit before a black window. It leaves alone what shows anything: many games
/// play although their start script has failed in a late line, and the developer tools have the log and start mended scripts.
/// </summary>
internal sealed class StartNotice : IDisposable
{
    /// <summary>For so many seconds after a start, scripts that still run, a hot fix, or the scripts from before an update may show something.</summary>
    private const float Patience = 10f;

    private readonly Camera[] anyCamera = new Camera[1];
    private Brennik.GameRoot? root;
    private string? reason;
    private float due;
    private bool hasShownAnything;
    private DeviceDialog? dialog;

    public StartNotice() => Log.Written += NoteReason;

    private bool ShowsAnything => Camera.GetAll(anyCamera) > 0 || Brennik.RuntimeGUIMgr.Instance.IsGUIOpening()
        || Scenes.FindAll<Canvas>().Any(static canvas => canvas.BatchCount > 0);

    /// <summary>Call it after each frame.</summary>
    public void Update()
    {
        FollowRoot();
        if (!Brennik.GameRoot.HasStartFailed || hasShownAnything)
            return;
        hasShownAnything = ShowsAnything;
        if (hasShownAnything && dialog is not null && DeviceScreen.Dialog == dialog)
            DeviceScreen.Answer(yes: false);
        else if (!hasShownAnything && dialog is null && DeviceScreen.Dialog is null && Time.RealNow >= due)
            DeviceScreen.Show(dialog = new DeviceDialog("The game could not start", reason ?? "Its scripts don't run.")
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

    /// <summary>Each start has a root of its own. A restart closes all dialogs.</summary>
    private void FollowRoot()
    {
        if (!ReferenceEquals(root, Brennik.GameRoot.Instance))
            (root, reason, due, hasShownAnything, dialog) = (Brennik.GameRoot.Instance, null, Time.RealNow + Patience, false, null);
    }
}
