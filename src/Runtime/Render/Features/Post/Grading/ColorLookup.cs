namespace SrpEngine;

/// <summary>Volume settings of an authored colour lookup table, which replaces all other grading while it is valid.</summary>
public sealed class ColorLookup : VolumeComponent
{
    /// <summary>An sRGB strip of 1024 × 32 texels.</summary>
    public TextureParameter texture = new(null);
    public ClampedFloatParameter contribution = new(1f, 0f, 1f);

    public bool ValidateLUT() => texture.Value != null && texture.Value.Height == PostMaths.LutSize && contribution.Value > 0f;

    public bool IsActive() => ValidateLUT();
}
