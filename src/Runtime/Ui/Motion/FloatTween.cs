using System.Numerics;
using Brennik;

/// <summary>Bobs its object up and down. All instances move in phase.</summary>
[ScriptType]
public sealed class FloatTween : Behaviour
{
    private const int DefaultSpeed = 1;
    private const int Endless = -1;

    /// <summary>The amplitude, in local units.</summary>
    [ScriptMember, Finite] public float distance = 10f;

    private static readonly PerGame<int> strokes = new(static () => DefaultSpeed);
    private static readonly PerGame<Tween?> driver = new();
    private static readonly PerGame<float> floatValue = new();
    private static int behaviourCount;

    private Vector3 originalPos;
    private Vector3 shownPos;

    /// <summary>Strokes a second. A change applies the next time an instance is enabled while no other is.</summary>
    [ScriptMember] public static int speed { get => strokes.Value; set => strokes.Value = value; }

    [ScriptMember] public static void SetSpeed(int newSpeed) => speed = newSpeed;

    protected override void OnEnable() => RunDriver(isNew: behaviourCount++ == 0);

    protected override void OnDisable()
    {
        behaviourCount--;
        MoveTo(0f);
    }

    protected override void OnFrame()
    {
        // Scripts and restarts stop all tweens.
        RunDriver(isNew: false);
        MoveTo(floatValue.Value * distance);
    }

    private static void RunDriver(bool isNew)
    {
        if (!isNew && driver.Value is { IsRunning: true })
            return;
        driver.Value?.Stop();
        if (speed == 0)
            speed = DefaultSpeed;
        driver.Value = Tweens.Run(static (float value) => floatValue.Value = value, -1f, 1f, 1f / speed).SetEase(Ease.Linear).SetLoops(Endless, backAndForth: true).SetUiTime();
    }

    private void MoveTo(float height)
    {
        // Layouts, pools and scripts may have moved it since.
        originalPos += Transform.LocalPosition - shownPos;
        shownPos = originalPos + Vector3.UnitY * height;
        Transform.LocalPosition = shownPos;
    }
}
