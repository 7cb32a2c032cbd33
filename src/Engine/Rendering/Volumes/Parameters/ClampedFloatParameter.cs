namespace Engine;

/// <summary>A float volume parameter with a lower and an upper limit.</summary>
public sealed class ClampedFloatParameter(float value, float min, float max, bool isOverridden = false)
    : FloatParameter(Math.Clamp(value, min, max), isOverridden)
{
    protected override float Limit(float candidate) => Math.Clamp(candidate, min, max);
}
