namespace Engine;

/// <summary>
/// The process-wide gesture events. They are raised with or without an instance in the scene; the first instance supplies the
/// settings, and disabling it turns gestures off.
/// </summary>
[ScriptType("GestureManager")]
public sealed class GestureManager : Behaviour
{
    internal const float DefaultSwipeTolerance = 10f;

    private static readonly GestureRecognizer Recognizer = new();
    private static readonly List<GestureManager> Hosts = [];

    [ScriptMember] public static event Action<Gesture>? TouchStart;

    /// <summary>Raised in every frame for each finger that is held.</summary>
    [ScriptMember] public static event Action<Gesture>? TouchDown;

    [ScriptMember] public static event Action<Gesture>? TouchUp;

    /// <summary>A finger was lifted without having moved.</summary>
    [ScriptMember] public static event Action<Gesture>? SimpleTap;

    [ScriptMember] public static event Action<Gesture>? SwipeStart;

    /// <summary>Raised in every frame of a swipe, also while the finger rests.</summary>
    [ScriptMember] public static event Action<Gesture>? Swipe;

    [ScriptMember] public static event Action<Gesture>? SwipeEnd;

    /// <summary>Two fingers changed their distance, or the mouse wheel turned.</summary>
    [ScriptMember] public static event Action<Gesture>? Pinch;

    /// <summary>A finger is gone without having been lifted, as when the window loses the focus; no other event follows for it.</summary>
    [ScriptMember] public static event Action<Gesture>? Cancel;

    /// <summary>The instance whose settings apply, or null.</summary>
    [ScriptMember] public static GestureManager? Instance => Hosts.Count > 0 ? Hosts[0] : null;

    /// <summary>The fingers that are down, in the order in which they came.</summary>
    [ScriptMember] public static IReadOnlyList<Finger> Fingers => Recognizer.Fingers;

    /// <summary>How many pixels a finger has to move before it swipes and no longer taps.</summary>
    [Saved, ScriptMember] public float SwipeTolerance { get; set; } = DefaultSwipeTolerance;

    /// <summary>Lets fingers that come down on the UI tap, swipe and pinch. They always raise the touch events.</summary>
    [Saved, ScriptMember] public bool RecognizeOverUi { get; set; }

    /// <summary>Returns the instance, on a new object if there isn't one.</summary>
    [ScriptMember]
    public static GestureManager FindOrCreate() => Instance.OrNull() ?? new GameObject(nameof(GestureManager)).AddComponent<GestureManager>();

    internal static void Recognize() => Recognizer.Update(Instance);

    internal static void Raise(GestureKind kind, in Gesture gesture)
    {
        var listeners = kind switch
        {
            GestureKind.TouchStart => TouchStart,
            GestureKind.TouchDown => TouchDown,
            GestureKind.TouchUp => TouchUp,
            GestureKind.SimpleTap => SimpleTap,
            GestureKind.SwipeStart => SwipeStart,
            GestureKind.Swipe => Swipe,
            GestureKind.SwipeEnd => SwipeEnd,
            GestureKind.Pinch => Pinch,
            _ => Cancel,
        };
        listeners.Raise(gesture);
    }

    protected override void OnCreate() => Hosts.Add(this);

    protected override void OnDestroy() => Hosts.Remove(this);
}
