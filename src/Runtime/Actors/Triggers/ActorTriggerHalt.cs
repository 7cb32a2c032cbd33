/// <summary>Hit-stop: slows the whole game for a moment.</summary>
[Saved]
public sealed class ActorTriggerHalt : ActorTriggerBase
{
    private const float NotRunning = -1f;

    private readonly Override<float> timeScale = new(Time.ScaleState);

    /// <summary>Unscaled seconds.</summary>
    [Saved("haltTime")] public float HaltTime { get; init; }

    /// <summary>The time scale during the halt.</summary>
    [Saved("slowDown")] public float SlowDown { get; init; }

    /// <summary>The unscaled seconds that are left; -1 outside a halt.</summary>
    public float LeftTime { get; private set; } = NotRunning;

    public override void Reset()
    {
        if (LeftTime > 0f)
            EndHalt();
    }

    protected override void OnEventTriggered(Transform source, Transform? target, AnimatorStateInfo state)
    {
        if (HaltTime <= 0f || !IsUpdated)
            return;
        LeftTime = HaltTime;
        // A paused game stays paused.
        if (Time.ScaleState.OwnValue() > 0f)
            timeScale.Set(SlowDown);
    }

    protected override void UpdateTrigger()
    {
        if (LeftTime <= 0f)
            return;
        LeftTime -= Time.UnscaledDeltaTime;
        if (LeftTime <= 0f)
            EndHalt();
    }

    private void EndHalt()
    {
        timeScale.Clear();
        LeftTime = NotRunning;
    }
}
