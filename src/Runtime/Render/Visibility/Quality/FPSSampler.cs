namespace Brennik;

/// <summary>Measures the frame rate over a period and reports it.</summary>
[ScriptType]
public sealed class FPSSampler : Behaviour
{
    private float sampleTimeLeft;
    private float sampleAccumTime;
    private int sampleFrameCount;

    /// <summary>Gets the frames a second of each period.</summary>
    [ScriptMember] public event Action<int>? FPSEvent;

    /// <summary>Seconds.</summary>
    [Saved, ScriptMember] public float SamplePeriod { get; set; } = 60f;

    /// <summary>A longer frame counts as one of this length, in seconds.</summary>
    [Saved, ScriptMember] public float ThresholdDeltaTime { get; set; } = 0.1f;

    protected override void OnCreate() => sampleTimeLeft = SamplePeriod;

    protected override void OnFrame()
    {
        var delta = MathF.Min(Time.UnscaledDeltaTime, ThresholdDeltaTime);
        sampleTimeLeft -= delta;
        sampleAccumTime += delta;
        sampleFrameCount++;
        if (sampleTimeLeft > 0f)
            return;
        var rate = Maths.RoundToInt(sampleFrameCount / sampleAccumTime);
        sampleAccumTime = 0f;
        sampleFrameCount = 0;
        sampleTimeLeft = SamplePeriod;
        FPSEvent.Raise(rate);
    }
}
