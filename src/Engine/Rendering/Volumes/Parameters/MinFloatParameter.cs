namespace Engine;

/// <summary>A float volume parameter with a lower limit.</summary>
public sealed class MinFloatParameter(float value, float min, bool isOverridden = false) : FloatParameter(MathF.Max(value, min), isOverridden)
{
    protected override float Limit(float candidate) => MathF.Max(candidate, min);
}
