namespace SrpEngine;

/// <summary>Evaluates curves and gradients that a scene may have left out.</summary>
internal static class OptionalCurves
{
    /// <summary>The colour at a position; white without a gradient.</summary>
    public static Color At(this Gradient? gradient, float time) => gradient?.Evaluate(time) ?? Color.White;

    /// <summary>The value at a position; 0 without a curve.</summary>
    public static float At(this AnimationCurve? curve, float time) => curve?.Evaluate(time) ?? 0f;
}
