using System.Numerics;

/// <summary>The on-screen movement stick. It reports its thumb's offset when it is grabbed, at an interval while held, and when released.</summary>
[ScriptType]
public sealed partial class UIJoystick : Behaviour
{
    private const int NoFinger = -1;

    /// <summary>Each receives the x and y of the thumb's offset.</summary>
    [ScriptMember] public Action<float, float>? OnDragBegin, OnDragUpdate, OnDragEnd;

    /// <summary>Receives whether the stick is held, and by which finger.</summary>
    [ScriptMember] public Action<bool, int>? OnIsTouched;

    [Saved] internal float radius = 80f;

    /// <summary>The whole stick, which is moved and hidden as a unit.</summary>
    [Saved] internal GameObject? visibleRoot;

    /// <summary>The knob, the ring and the rim highlight; by default the children of these names.</summary>
    [Saved] internal RectTransform? thumb, bg, light;

    [Saved] internal JoystickMode mode;

    /// <summary>Seconds between two updates.</summary>
    [Saved] internal float eventInterval = 0.1f;

    [Saved] internal bool rotateBG;
    [Saved] internal bool isAutoFade;

    /// <summary>The side, in pixels, of the lower left square in which a locally dynamic stick follows the touch.</summary>
    [Saved] private float dynamicRange = 380f;

    private int fingerIndex = NoFinger;
    private float lastEventTime;
    private Vector2 offset;
    private Vector2 homePosition;

    /// <summary>Whether the stick stays in place, jumps to every touch, or jumps to touches in the lower left corner.</summary>
    [ScriptType("UIJoystick.JoystickMode")]
    public enum JoystickMode { Fixed = 0, Dynamic = 1, LocalDynamic = 2 }

    private bool IsTouched => fingerIndex != NoFinger;

    /// <summary>Whether the stick can be grabbed. One that fades automatically is hidden until then.</summary>
    private bool IsUsable => IsActiveAndEnabled
        || (isAutoFade && visibleRoot == GameObject && Enabled && Transform.Parent is { IsDestroyed: false } parent && parent.GameObject.ActiveInHierarchy);

    private Transform VisibleRoot => visibleRoot != null ? visibleRoot.Transform : Transform;

    [ScriptMember] public void AddDragBeginListener(Action<float, float>? cb) => OnDragBegin += cb;

    [ScriptMember] public void AddDragUpdateListener(Action<float, float>? cb) => OnDragUpdate += cb;

    [ScriptMember] public void AddDragEndListener(Action<float, float>? cb) => OnDragEnd += cb;

    [ScriptMember] public void AddIsTouchedListener(Action<bool, int>? cb) => OnIsTouched += cb;

    [ScriptMember] public void SetDynamicRange(float range) => dynamicRange = range;

    protected override void OnCreate()
    {
        thumb = thumb.OrNull() ?? Transform.Find("thumb") as RectTransform;
        bg = bg.OrNull() ?? Transform.Find("bg") as RectTransform;
        light = light.OrNull() ?? Transform.Find("light") as RectTransform;
        Subscribe();
        if (mode == JoystickMode.Dynamic)
            ShowIfAutoFading(false);
    }

    protected override void OnStart() => homePosition = HomeCoordinates;

    protected override void OnFrame()
    {
        if (!IsTouched || Time.Now < lastEventTime + eventInterval)
            return;
        lastEventTime = Time.Now;
        OnDragUpdate.Raise(offset.X, offset.Y);
    }

    protected override void OnLateFrame()
    {
        if (IsTouched)
            return;
        if (thumb != null && !thumb.LocalPosition.IsNear(Vector3.Zero))
            thumb.LocalPosition = Vector3.Zero;
        light.OrNull()?.GameObject.SetActive(false);
        if (rotateBG && bg != null && !bg.LocalRotation.IsNear(Quaternion.Identity))
            bg.LocalRotation = Quaternion.Identity;
    }

    // The character would keep walking if the stick was hidden under the finger.
    protected override void OnDisable()
    {
        if (IsTouched)
            Release();
    }

    protected override void OnDestroy() => Unsubscribe();

    /// <summary>The stick's position relative to its anchors, which stays valid when the window is resized.</summary>
    private Vector2 HomeCoordinates
    {
        get => VisibleRoot is RectTransform rect ? rect.AnchoredPosition : VisibleRoot.LocalPosition.AsVector2();
        set
        {
            if (VisibleRoot is RectTransform rect)
                rect.AnchoredPosition = value;
            else
                VisibleRoot.LocalPosition = new Vector3(value, 0f);
        }
    }

    private void ShowIfAutoFading(bool isShown)
    {
        if (isAutoFade && visibleRoot != null)
            visibleRoot.SetActive(isShown);
    }
}
