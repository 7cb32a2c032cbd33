namespace Engine;

/// <summary>A float volume parameter, blended linearly.</summary>
public class FloatParameter(float value, bool isOverridden = false) : VolumeParameter<float>(value, isOverridden)
{
    protected override float Interpolate(float start, float target, float weight) => float.Lerp(start, target, weight);
}
