namespace Brennik;

/// <summary>Measures the frame rate over a period and reports it.</summary>
[ScriptType]
public sealed class FPSSampler : Behaviour
{
    private float sampleAccumTime;
    private int sampleFrameCount;

    /// <summary>Gets the frames a second of each period.</summary>
    [ScriptMember] public event Action<int>? FPSEvent;

    /// <summary>Seconds.</summary>
    [Saved, ScriptMember] public float SamplePeriod { get; set; } = 60f;

    /// <summary>A longer frame counts as one of this length, in seconds.</summary>
    [Saved, ScriptMember] public float ThresholdDeltaTime { get; set; } = 0.1f;

    protected override void OnFrame()
    {
        sampleAccumTime += MathF.Min(Time.UnscaledDeltaTime, ThresholdDeltaTime);
        sampleFrameCount++;
        if (sampleAccumTime < SamplePeriod)
            return;
        var rate = Maths.RoundToInt(sampleFrameCount / sampleAccumTime);
        sampleAccumTime = 0f;
        sampleFrameCount = 0;
        FPSEvent.Raise(rate);
    }
}
