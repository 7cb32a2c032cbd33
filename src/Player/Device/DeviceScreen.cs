namespace Player.Device;

/// <summary>The emulated phone's overlay: dialogs, notification banners and screen dimming.</summary>
[CallbackOrder(AboveEverything)]
internal sealed partial class DeviceScreen : Behaviour
{
    private const int AboveEverything = 10_000;
    private const float BannerSeconds = 5f;

    private static readonly Queue<DeviceDialog> Dialogs = new();

    private static DeviceScreen? instance;

    private Notification? banner;
    private float bannerEnd;

    /// <summary>The game's event system, which is disabled while a dialog is open.</summary>
    private EventSystem? suspendedEvents;

    /// <summary>The open dialog, or null.</summary>
    public static DeviceDialog? Dialog => Dialogs.TryPeek(out var dialog) ? dialog : null;

    /// <summary>The visible notification, or null.</summary>
    public static Notification? Banner => instance != null ? instance.banner : null;

    /// <summary>Creates the overlay unless it exists.</summary>
    public static void Open()
    {
        if (instance != null)
            return;
        Dialogs.Clear();
        var home = new GameObject("Device");
        home.KeepAcrossScenes();
        instance = home.AddComponent<DeviceScreen>();
    }

    /// <summary>Shows a dialog once those before it are answered.</summary>
    public static void Show(DeviceDialog dialog) => Dialogs.Enqueue(dialog);

    /// <summary>Picks a button of the open dialog.</summary>
    public static void Answer(bool yes)
    {
        var dialog = Dialogs.Dequeue();
        if (yes)
            dialog.Yes.Action();
        else
            dialog.No?.Action();
    }

    protected override void OnFrame()
    {
        SuspendGameInput();
        if (Input.WentDown(Key.F10))
            ChangeNotch();
        if (banner is not null && Time.RealNow < bannerEnd)
            return;
        banner = LocalNotification.TakeDue(DateTimeOffset.UtcNow.ToUnixTimeMilliseconds());
        bannerEnd = Time.RealNow + BannerSeconds;
    }

    private void SuspendGameInput()
    {
        if (Dialog is null)
        {
            if (suspendedEvents != null)
                suspendedEvents.Enabled = true;
            suspendedEvents = null;
        }
        else if (EventSystem.Current is { } events)
        {
            events.Enabled = false;
            suspendedEvents = events;
        }
    }
}
