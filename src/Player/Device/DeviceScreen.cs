namespace Player.Device;

/// <summary>What a phone shows over the game: questions, notifications, and less light.</summary>
[CallbackOrder(AboveEverything)]
internal sealed partial class DeviceScreen : Behaviour
{
    private const int AboveEverything = 10_000;
    private const float BannerSeconds = 5f;

    private static readonly Queue<DeviceQuestion> Questions = new();

    private static DeviceScreen? instance;

    private Notification? banner;
    private float bannerEnd;

    /// <summary>The game's UI, which hears nothing while a question is open.</summary>
    private EventSystem? silenced;

    /// <summary>The question that waits for an answer.</summary>
    public static DeviceQuestion? Question => Questions.TryPeek(out var question) ? question : null;

    /// <summary>The notification on show.</summary>
    public static Notification? Banner => instance != null ? instance.banner : null;

    /// <summary>Makes the one that draws, unless it is there.</summary>
    public static void Open()
    {
        if (instance != null)
            return;
        Questions.Clear();
        var home = new GameObject("Device");
        home.KeepAcrossScenes();
        instance = home.AddComponent<DeviceScreen>();
    }

    /// <summary>Shows a question once those before it are answered.</summary>
    public static void Ask(DeviceQuestion question) => Questions.Enqueue(question);

    /// <summary>Picks a button of the question on show.</summary>
    public static void Answer(bool yes)
    {
        var question = Questions.Dequeue();
        if (yes)
            question.Yes.Action();
        else
            question.No?.Action();
    }

    protected override void OnFrame()
    {
        Silence();
        if (Input.WentDown(Key.F10))
            ChangeNotch();
        if (banner is not null && Time.RealNow < bannerEnd)
            return;
        banner = LocalNotification.TakeDue(DateTimeOffset.UtcNow.ToUnixTimeMilliseconds());
        bannerEnd = Time.RealNow + BannerSeconds;
    }

    private void Silence()
    {
        if (Question is null)
        {
            if (silenced != null)
                silenced.Enabled = true;
            silenced = null;
        }
        else if (EventSystem.Current is { } heard)
        {
            heard.Enabled = false;
            silenced = heard;
        }
    }
}
