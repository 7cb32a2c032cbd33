namespace SrpEngine;

/// <summary>Volume settings of the glow around bright areas.</summary>
public sealed class Bloom : VolumeComponent
{
    /// <summary>The brightness, in gamma space, from which pixels glow.</summary>
    public MinFloatParameter threshold = new(0.9f, min: 0f);
    public MinFloatParameter intensity = new(0f, min: 0f);

    /// <summary>How far the glow spreads.</summary>
    public ClampedFloatParameter scatter = new(0.7f, 0f, 1f);

    /// <summary>Brighter pixels glow as if they had this value.</summary>
    public MinFloatParameter clamp = new(65472f, min: 0f);
    public ColorParameter tint = new(Color.White);
    public TextureParameter dirtTexture = new(null);
    public MinFloatParameter dirtIntensity = new(0f, min: 0f);

    public bool IsActive() => intensity.Value > 0f;
}
