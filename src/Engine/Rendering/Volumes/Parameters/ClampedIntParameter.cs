namespace Engine;

/// <summary>An integer volume parameter with a lower and an upper limit, blended linearly.</summary>
public sealed class ClampedIntParameter(int value, int min, int max, bool isOverridden = false)
    : VolumeParameter<int>(Math.Clamp(value, min, max), isOverridden)
{
    protected override int Limit(int candidate) => Math.Clamp(candidate, min, max);

    protected override int Interpolate(int start, int target, float weight) => Maths.RoundToInt(float.Lerp(start, target, weight));
}
