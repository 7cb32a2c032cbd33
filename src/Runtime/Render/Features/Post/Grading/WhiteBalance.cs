namespace SrpEngine;

/// <summary>Volume settings of the white point.</summary>
public sealed class WhiteBalance : VolumeComponent
{
    /// <summary>From cold to warm.</summary>
    public ClampedFloatParameter temperature = new(0f, -100f, 100f);

    /// <summary>From green to magenta.</summary>
    public ClampedFloatParameter tint = new(0f, -100f, 100f);

    public bool IsActive() => temperature.Value != 0f || tint.Value != 0f;
}
