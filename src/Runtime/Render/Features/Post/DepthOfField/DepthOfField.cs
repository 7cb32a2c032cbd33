namespace SrpEngine;

/// <summary>Volume settings of the blur by distance.</summary>
public sealed class DepthOfField : VolumeComponent
{
    public DepthOfFieldModeParameter mode = new(DepthOfFieldMode.Off);

    /// <summary>The distance at which the Gaussian blur begins, in metres.</summary>
    public MinFloatParameter gaussianStart = new(10f, min: 0f);

    /// <summary>The distance at which it is at its widest.</summary>
    public MinFloatParameter gaussianEnd = new(30f, min: 0f);
    public ClampedFloatParameter gaussianMaxRadius = new(1f, 0.5f, 1.5f);

    public MinFloatParameter focusDistance = new(0.1f, min: 0.1f);

    /// <summary>The f-number.</summary>
    public ClampedFloatParameter aperture = new(1f, 0.05f, 32f);

    /// <summary>In millimetres.</summary>
    public ClampedFloatParameter focalLength = new(1f, 1f, 300f);

    /// <summary>How much the bokeh is softened afterwards.</summary>
    public ClampedFloatParameter blurFactor = new(0f, 0f, 3f);
    public KernelSizeParameter kernelSize = new(KernelSize.Medium);

    public bool IsActive() => mode.Value != DepthOfFieldMode.Off;
}
