using System.Numerics;

/// <summary>The physical constants of a scattering sky. Lengths are in metres; "r" stands for Rayleigh and "m" for Mie scattering.</summary>
public sealed class QZAtmoSphericProfile : DataAsset
{
    public float rDensityScale = 7994f;
    public float mDensityScale = 1200f;
    public float planetRadius = 6357000f;
    public float atmosphereHeight = 12000f;
    public float sunIntensity = 0.75f;
    public float sunMieG = 0.98f;
    public Color lightFromOuterSpace = Color.White;
    public float moonIntensity = 0.75f;
    public float moonMieG = 0.98f;

    /// <summary>In millionths per metre.</summary>
    public Vector3 rCoef = new(5.8f, 13.5f, 33.1f);
    public float rScatterStrength = 1f;
    public float rExtinctionStrength = 1f;

    /// <summary>In hundred-thousandths per metre.</summary>
    public Vector3 mCoef = new(2f, 2f, 2f);
    public float mScatterStrength = 1f;
    public float mExtinctionStrength = 1f;
    public float mieG = 0.625f;
}
