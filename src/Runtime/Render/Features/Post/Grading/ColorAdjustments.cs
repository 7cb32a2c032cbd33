namespace SrpEngine;

/// <summary>Volume settings of exposure, hue, saturation and contrast.</summary>
public sealed class ColorAdjustments : VolumeComponent
{
    /// <summary>In stops.</summary>
    public FloatParameter postExposure = new(0f);

    /// <summary>Multiplies the image, but only together with one of the other adjustments.</summary>
    public ColorParameter colorFilter = new(Color.White);
    public ClampedFloatParameter hueShift = new(0f, -180f, 180f);
    public ClampedFloatParameter saturation = new(0f, -100f, 100f);
    public ClampedFloatParameter contrast = new(0f, -100f, 100f);

    public bool IsActive() => postExposure.Value != 0f || contrast.Value != 0f || hueShift.Value != 0f || saturation.Value != 0f;
}
