namespace Engine;

/// <summary>A colour volume parameter, blended linearly.</summary>
public sealed class ColorParameter(Color value, bool isOverridden = false) : VolumeParameter<Color>(value, isOverridden)
{
    protected override Color Interpolate(Color start, Color target, float weight) => Color.Lerp(start, target, weight);
}
