using System.Numerics;

namespace SrpEngine;

/// <summary>What bloom, colour lookup and distortion leave for the uber pass. Values count only while their flag is set.</summary>
public sealed class UberData
{
    public bool bloomIsActed;

    /// <summary>The intensity and the linear tint.</summary>
    public Vector4 bloomParams;

    /// <summary>The property id of the target that holds the glow.</summary>
    public int bloomTexture;
    public Vector4 bloomDirtScaleOffset;
    public float bloomDirtIntensity;
    public Texture? bloomDirtTexture;

    public bool colorLutIsActed;
    public bool isUserColorLut;

    /// <summary>1 / width, 1 / height, height − 1, and the exposure factor or a user table's contribution.</summary>
    public Vector4 lutParams;

    public bool distortionIsActed;
    public DistortionMode distortionMode;

    /// <summary>The wave's strength, frequency and reach.</summary>
    public Vector4 distortionParams;

    public bool IsActive() => bloomIsActed || colorLutIsActed || distortionIsActed;

    public void Clear()
    {
        bloomDirtTexture = null;
        bloomIsActed = colorLutIsActed = distortionIsActed = false;
    }
}
