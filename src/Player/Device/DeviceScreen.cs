using Brennik;

namespace Player.Device;

/// <summary>The emulated phone's overlay: dialogs, notification banners and screen dimming.</summary>
[CallbackOrder(AboveEverything)]
internal sealed partial class DeviceScreen : PersistentSingleton<DeviceScreen>
{
    private const int AboveEverything = 10_000;
    private const float BannerSeconds = 5f;

    /// <summary>A frame that takes longer shows nothing new meanwhile, so a dialog's time also takes some frames.</summary>
    private const float MaxSecondsInFrame = 0.2f;

    private static readonly Queue<DeviceDialog> Dialogs = new();

    private Notification? banner;
    private float bannerEnd;

    /// <summary>The open dialog, or null.</summary>
    public static DeviceDialog? Dialog => Dialogs.TryPeek(out var dialog) ? dialog : null;

    /// <summary>The visible notification, or null.</summary>
    public static Notification? Banner => InstanceExisted ? Instance.banner : null;

    /// <summary>Creates the overlay unless it exists.</summary>
    public static void Open()
    {
        if (!InstanceExisted)
            CloseDialogs();
        _ = Instance;
    }

    /// <summary>Shows a dialog once those before it are answered. The game gets no input until then.</summary>
    public static void Show(DeviceDialog dialog)
    {
        Dialogs.Enqueue(dialog);
        Gui.Modal = Draw;
    }

    /// <summary>Picks a button of the open dialog. One that has a single button can only be answered with that.</summary>
    public static void Answer(bool yes)
    {
        var dialog = Dialogs.Dequeue();
        if (Dialogs.Count == 0)
            Gui.Modal = null;
        (yes ? dialog.Yes : dialog.No ?? dialog.Yes).Action();
        dialog.Photos?.Close();
    }

    /// <summary>Drops the dialogs without an answer.</summary>
    public static void CloseDialogs()
    {
        foreach (var dialog in Dialogs)
            dialog.Photos?.Close();
        Dialogs.Clear();
        Gui.Modal = null;
    }

    protected override void OnFrame()
    {
        if (Input.WentDown(Key.F10))
            ChangeNotch();
        if (notedSize is { } size && size != (Screen.Width, Screen.Height))
            NoteNotch();
        // Nobody sees a minimised window, so what is due there waits.
        if (Application.IsPaused)
        {
            bannerEnd += Time.UnscaledDeltaTime;
            return;
        }
        Dialog?.SecondsShown += MathF.Min(Time.UnscaledDeltaTime, MaxSecondsInFrame);
        if (banner is null || Time.RealNow >= bannerEnd)
        {
            banner = LocalNotification.TakeDue(DateTimeOffset.UtcNow.ToUnixTimeMilliseconds());
            bannerEnd = Time.RealNow + BannerSeconds;
        }
    }

    protected override void OnGui()
    {
        if (Gui.Modal is null)
            Draw();
    }
}
