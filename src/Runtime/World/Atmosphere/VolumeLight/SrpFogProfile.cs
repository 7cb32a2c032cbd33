/*
 * Turns the fog settings and the current sun's gradient colours into the material values that the
 * fog shader reads. VolumLight.Execute calls UpdateMaterialProperties before each draw, and
 * derived profiles replace CurrentSun to follow another sun or extend the method to add values.
 */
namespace SrpEngine.SrpFeatures;

/// <summary>The density and tint of volumetric fog by the sun's elevation.</summary>
public class SrpFogProfile : DataAsset
{
    private const float DefaultRange = 5000f; // metres

    public Gradient? FogGradientColor = new();
    public float FogDensity;
    public float FogFactorMultiplier = 1f;
    public float MaxFogFactor = 1f;

    /// <summary>Its alpha scales the density.</summary>
    public Gradient? FogDensityGradient = new();

    public float FogLightAbsorption = 1f;
    public float FogCloudShadowStrength = 1f;

    /// <summary>The fraction of light that the fog scattered at the last update.</summary>
    public float FogScatterReduction { get; private set; } = 1f;

    protected virtual SrpSunObject? CurrentSun => VolumLightSys.Instance.sunObject;

    public virtual void UpdateMaterialProperties(Material material, Color fogColor, float startDepth, float endDepth)
    {
        var sun = CurrentSun;
        // Without a sun the material and FogScatterReduction keep the values of the last update.
        if (sun == null)
        {
            Log.Info("sun == null");
            return;
        }
        var density = FogDensity * sun.GetGradientColor(FogDensityGradient).A;
        // An empty or reversed range is replaced for this call only: a start and end of 10 give an
        // end of 5010.
        if (startDepth >= endDepth)
            endDepth = startDepth + DefaultRange;
        var range = endDepth - startDepth;
        // Density 1 gives 0.75; from 3.4 upwards the result stays at 0.15.
        FogScatterReduction = Math.Clamp(1f - 0.25f * density, 0.15f, 1f);
        material.SetColor(SrpShaderIDs.FogColor, fogColor * sun.GetGradientColor(FogGradientColor));
        material.SetFloat(SrpShaderIDs.FogStartDepth, startDepth);
        material.SetFloat(SrpShaderIDs.FogEndDepth, endDepth);
        // The quotient is 1 for a range of 0.0001 or more, so the factor is then a tenth of the
        // density, whatever the range.
        material.SetFloat(SrpShaderIDs.FogLinearFogFactor, range / MathF.Max(range, 0.0001f) * 0.1f * density);
        material.SetFloat(SrpShaderIDs.FogFactorMax, MaxFogFactor);
        material.SetFloat(SrpShaderIDs.FogFactorMultiplier, FogFactorMultiplier);
        material.SetFloat(SrpShaderIDs.FogLightAbsorption, FogLightAbsorption);
        material.SetFloat(SrpShaderIDs.FogDensity, density);
        material.SetFloat(SrpShaderIDs.FogDensityScatter, FogScatterReduction);
        material.SetFloat(SrpShaderIDs.FogCloudShadowStrength, FogCloudShadowStrength);
    }
}
