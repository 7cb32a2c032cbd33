using System.Numerics;

/// <summary>A body in the sky, whose forward axis is the direction of its light, with the values that volumetric fog needs of it.</summary>
[ScriptType]
public class QZCelestialObject : Behaviour
{
    [ScriptMember] public float ShaftMultiplier = 1f;

    /// <summary>The boost near the horizon: gain, most extra intensity, and exponent.</summary>
    [ScriptMember] public Vector3 HorizonMultiplier;

    [ScriptMember] public bool IsSun;

    /// <summary>The exponent that narrows the glow around the body.</summary>
    [ScriptMember] public float LightPower = 8f;

    [ScriptMember] public float LightMultiplier = 1f;

    [ScriptMember] public Light? Light { get; internal set; }

    /// <summary>Where <see cref="Light"/> was in the viewport when the fog was last drawn.</summary>
    [ScriptMember] public Vector3 ViewportPosition { get; internal set; }

    /// <summary>The gradient's colour, premultiplied by its alpha; white without a gradient.</summary>
    [ScriptMember]
    public static Color EvaluateGradient(Gradient? gradient, float lookup)
    {
        var color = gradient?.Evaluate(lookup) ?? Color.White;
        return (color * color.A) with { A = color.A };
    }

    /// <summary>1 with the body overhead, 0.5 on the horizon, 0 straight below.</summary>
    [ScriptMember]
    public float GetGradientLookup() => (1f - Transform.Forward.Y) * 0.5f;

    [ScriptMember]
    public Color GetGradientColor(Gradient? gradient) => EvaluateGradient(gradient, GetGradientLookup());
}
