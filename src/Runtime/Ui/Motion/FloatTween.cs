using Brennik;

/// <summary>Bobs its object up and down. All instances move in phase. Scripts read the position at which it rests, except in late updates.</summary>
[ScriptType, CallbackOrder(FrameOrder.LuaLooper - 1)]
public sealed class FloatTween : Behaviour
{
    private const int DefaultSpeed = 1;
    private const int Endless = -1;

    /// <summary>How much the height may change when a script that moves the object sideways writes it back.</summary>
    private const float RoundingError = 0.01f;

    /// <summary>The amplitude, in local units.</summary>
    [ScriptMember, Finite] public float distance = 10f;

    private static readonly PerGame<Tween?> driver = new();
    private static readonly PerGame<float> floatValue = new();
    private static int behaviourCount;

    private float restY;
    private float shownY = float.NaN;

    /// <summary>Strokes a second. A change applies the next time an instance is enabled while no other is.</summary>
    [ScriptMember, OutlivesRestart] public static int speed { get; set; } = DefaultSpeed;

    [ScriptMember] public static void SetSpeed(int newSpeed) => speed = newSpeed;

    // The anchored position stays the same when the parent changes its size.
    private float Y
    {
        get => Transform is RectTransform rect ? rect.AnchoredPosition.Y : Transform.LocalPosition.Y;
        set
        {
            if (Transform is RectTransform rect)
                rect.AnchoredPosition = rect.AnchoredPosition with { Y = value };
            else
                Transform.LocalPosition = Transform.LocalPosition with { Y = value };
        }
    }

    protected override void OnEnable() => RunDriver(isNew: behaviourCount++ == 0);

    protected override void OnDisable()
    {
        behaviourCount--;
        Rest();
    }

    protected override void OnFrame()
    {
        // Scripts and restarts stop all tweens.
        RunDriver(isNew: false);
        Rest();
    }

    protected override void OnLateFrame()
    {
        restY = Y;
        Y += floatValue.Value * distance;
        shownY = Y;
    }

    private static void RunDriver(bool isNew)
    {
        if (!isNew && driver.Value is { IsRunning: true })
            return;
        driver.Value?.Stop();
        if (speed == 0)
            speed = DefaultSpeed;
        driver.Value = Tweens.Run(static (float value) => floatValue.Value = value, -1f, 1f, 1f / speed, Lifetime.Game).SetEase(Ease.Linear).SetLoops(Endless, backAndForth: true).SetUiTime();
    }

    // Scripts and tweens find it where it rests. Who has placed it since it was shown has said where that is.
    private void Rest()
    {
        if (MathF.Abs(Y - shownY) < RoundingError)
            Y = restY;
        shownY = float.NaN;
    }
}
