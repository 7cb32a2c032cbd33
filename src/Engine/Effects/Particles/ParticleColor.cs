using System.Numerics;

namespace Engine;

/// <summary>An immutable colour setting of a particle system: one colour, a random blend of two, or a gradient over 0..1.</summary>
[ScriptType("Engine.ParticleColor")]
public sealed class ParticleColor
{
    private const int SampleCount = 256;

    private readonly Vector4[]? linearSamples;
    private readonly Vector4 linearMin;
    private readonly Vector4 linearMax;

    [ScriptMember]
    public ParticleColor(Color color)
        : this(color, color)
    {
    }

    [ScriptMember]
    public ParticleColor(Color min, Color max)
    {
        Min = min;
        Max = max;
        linearMin = min.ToLinear().ToVector();
        linearMax = max.ToLinear().ToVector();
    }

    public ParticleColor(Gradient gradient)
        : this(gradient.Evaluate(0f), gradient.Evaluate(1f))
    {
        Gradient = gradient;
        linearSamples = new Vector4[SampleCount];
        for (var i = 0; i < SampleCount; i++)
            linearSamples[i] = gradient.Evaluate(i / (SampleCount - 1f)).ToLinear().ToVector();
    }

    /// <summary>The first of two colours, or the start of the gradient.</summary>
    [ScriptMember] public Color Min { get; }

    /// <summary>The second of two colours, or the end of the gradient.</summary>
    [ScriptMember] public Color Max { get; }

    /// <summary>The gradient, or null for plain colours. Changing its keys has no effect on this setting.</summary>
    public Gradient? Gradient { get; }

    public static implicit operator ParticleColor(Color color) => new(color);

    /// <summary>The colour in linear space: the gradient's at a time, or the two colours blended by a weight.</summary>
    internal Vector4 EvaluateLinear(float time, float weight) => linearSamples is null
        ? Vector4.Lerp(linearMin, linearMax, weight)
        : linearSamples[(int)(Maths.Clamp01(time) * (SampleCount - 1) + 0.5f)];
}
