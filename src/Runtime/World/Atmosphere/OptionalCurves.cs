namespace SrpEngine;

/// <summary>Evaluates curves and gradients that a scene may have left out.</summary>
internal static class OptionalCurves
{
    /// <summary>The colour at a position; white without a gradient.</summary>
    public static Color At(this Gradient? gradient, float time) => gradient?.Evaluate(time) ?? Color.White;

    /// <summary>The value at a position; 0 without a curve.</summary>
    public static float At(this AnimationCurve? curve, float time) => curve.ValueAt(time) ?? 0f;

    /// <summary>The value at a position; null without a curve, or one without keys.</summary>
    public static float? ValueAt(this AnimationCurve? curve, float time) => curve is { Length: > 0 } ? curve.Evaluate(time) : null;
}
