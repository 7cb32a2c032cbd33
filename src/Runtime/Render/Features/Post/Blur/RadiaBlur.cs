using System.Numerics;

namespace SrpEngine;

/// <summary>Volume settings of a smear away from a point, which can also shake, warp and tint the image.</summary>
public sealed class RadiaBlur : VolumeComponent
{
    public ClampedFloatParameter blurFactor = new(0f, 0f, 0.1f);

    /// <summary>In viewport coordinates.</summary>
    public Vector2Parameter blurCenter = new(new Vector2(0.5f));
    public ClampedFloatParameter shakeStrength = new(0f, 0f, 1f);
    public ClampedFloatParameter distortSpeed = new(0f, 0f, 1f);
    public ClampedFloatParameter distortStrength = new(0f, 0f, 1f);

    /// <summary>Added towards the edges, but only while the image is distorted.</summary>
    public ColorParameter additionalColor = new(Color.Black);

    public bool IsActive() => blurFactor.Value > 0f;
}
