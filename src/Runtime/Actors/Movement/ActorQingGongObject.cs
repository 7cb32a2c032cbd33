/// <summary>The shape of a jump: its vertical and forward speeds over the seconds since its start.</summary>
[ScriptType(HasNew = true)]
public sealed class ActorQingGongObject : DataAsset
{
    [Saved] private float time;

    [Saved("verticalCurve"), ScriptMember] public AnimationCurve VerticalCurve { get; set; } = new();

    [Saved("horizonCurve"), ScriptMember] public AnimationCurve HorizonCurve { get; set; } = new();

    [Saved("enableVerticalCurve"), ScriptMember] public bool EnableVerticalCurve { get; set; }

    [Saved("enableHorizonCurve"), ScriptMember] public bool EnableHorizonCurve { get; set; }

    /// <summary>The duration in seconds: as authored, or else that of the longer enabled curve.</summary>
    [ScriptMember]
    public float Time
    {
        get
        {
            if (time == 0f)
                time = MathF.Max(EndOf(ActiveHorizonCurve), EndOf(ActiveVerticalCurve));
            return time;
        }
    }

    /// <summary>Null if the curve is disabled or has no keys.</summary>
    internal AnimationCurve? ActiveVerticalCurve => EnableVerticalCurve && VerticalCurve is { Length: > 0 } ? VerticalCurve : null;

    /// <inheritdoc cref="ActiveVerticalCurve"/>
    internal AnimationCurve? ActiveHorizonCurve => EnableHorizonCurve && HorizonCurve is { Length: > 0 } ? HorizonCurve : null;

    /// <summary>The time of the last key.</summary>
    internal static float EndOf(AnimationCurve? curve) => curve is { Length: > 0 } ? curve[curve.Length - 1].Time : 0f;
}
