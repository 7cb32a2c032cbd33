namespace SrpEngine;

/// <summary>Volume settings of screen-space ambient occlusion (SSAO).</summary>
public sealed class AmbientOcclusion : VolumeComponent
{
    public BoolParameter openSSAO = new(false);

    /// <summary>The size at which the occlusion is computed.</summary>
    public RtDimensionSizeParameter mode = new(RtDimensionSize.Full);

    /// <summary>In metres.</summary>
    public FloatParameter radius = new(0.25f);

    /// <summary>The number of samples for each pixel.</summary>
    public ClampedIntParameter quaility = new(4, 1, 12);
    public ClampedFloatParameter intensity = new(0.25f, 0f, 1f);

    /// <summary>What a fully occluded pixel is multiplied by.</summary>
    public ColorParameter color = new(Color.Black);

    public bool IsActive() => openSSAO.Value;
}
