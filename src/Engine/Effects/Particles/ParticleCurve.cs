namespace Engine;

/// <summary>
/// An immutable numeric setting of a particle system: a constant or a curve over 0..1, or a random value between two of them.
/// </summary>
[ScriptType("Engine.ParticleCurve")]
public sealed class ParticleCurve
{
    private const int Segments = 128;

    // Curves are sampled once: a table look-up is several times faster than evaluating them for each particle.
    private readonly (float Min, float Max)[]? samples;

    [ScriptMember]
    public ParticleCurve(float constant)
        : this(constant, constant)
    {
    }

    [ScriptMember]
    public ParticleCurve(float min, float max)
    {
        Mode = min == max ? ParticleCurveMode.Constant : ParticleCurveMode.TwoConstants;
        ConstantMin = min;
        ConstantMax = max;
    }

    public ParticleCurve(AnimationCurve curve)
        : this(curve, curve)
    {
    }

    public ParticleCurve(AnimationCurve min, AnimationCurve max)
    {
        Mode = ReferenceEquals(min, max) ? ParticleCurveMode.Curve : ParticleCurveMode.TwoCurves;
        CurveMin = min;
        CurveMax = max;
        samples = new (float, float)[Segments + 1];
        for (var i = 0; i <= Segments; i++)
            samples[i] = (min.Evaluate((float)i / Segments), max.Evaluate((float)i / Segments));
        ConstantMin = samples.Min(sample => MathF.Min(sample.Min, sample.Max));
        ConstantMax = samples.Max(sample => MathF.Max(sample.Min, sample.Max));
    }

    [ScriptMember] public ParticleCurveMode Mode { get; }

    /// <summary>The lower constant; for curves, their smallest value.</summary>
    [ScriptMember] public float ConstantMin { get; }

    /// <summary>The upper constant; for curves, their largest value.</summary>
    [ScriptMember] public float ConstantMax { get; }

    /// <summary>The lower curve, or null for constants. Changing its keys has no effect on this setting.</summary>
    public AnimationCurve? CurveMin { get; }

    /// <summary>The upper curve, or null for constants. Changing its keys has no effect on this setting.</summary>
    public AnimationCurve? CurveMax { get; }

    /// <summary>The largest absolute value that the setting can take.</summary>
    internal float Magnitude => MathF.Max(MathF.Abs(ConstantMin), MathF.Abs(ConstantMax));

    public static implicit operator ParticleCurve(float constant) => new(constant);

    /// <param name="time">The position on the curves, from 0 to 1.</param>
    /// <param name="weight">Blends from the lower value (0) to the upper one (1).</param>
    [ScriptMember]
    public float Evaluate(float time, float weight = 1f)
    {
        if (samples is null)
            return ConstantMin + (ConstantMax - ConstantMin) * weight;
        var position = Maths.Clamp01(time) * Segments;
        var index = Math.Min((int)position, Segments - 1);
        var (before, after) = (samples[index], samples[index + 1]);
        var min = before.Min + (after.Min - before.Min) * (position - index);
        var max = before.Max + (after.Max - before.Max) * (position - index);
        return min + (max - min) * weight;
    }
}
