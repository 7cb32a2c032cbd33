/*
 * Adds the light shaft settings to the values of the base profile, packed into three vectors. The
 * base runs first, and when it stops for want of a sun the shaft values are still written.
 */
using System.Numerics;

namespace SrpEngine.SrpFeatures;

/// <summary>A fog profile with light shafts.</summary>
public class SrpFullScreenFogProfile : SrpFogProfile
{
    private const float LinearSpaceBrightness = 0.33f;

    /// <summary>0 switches the shafts off.</summary>
    public int SunShaftSampleCount;

    public float SunShaftSpread = 0.65f;
    public float SunShaftBrightness = 0.075f;
    public float SunShaftStepMultiplier = 21f;
    public float SunShaftDecay = 0.97f;
    public float SunShaftDither = 0.4f;
    public Color SunShaftTintColor = Color.White;

    public override void UpdateMaterialProperties(Material material, Color fogColor, float startDepth, float endDepth)
    {
        base.UpdateMaterialProperties(material, fogColor, startDepth, endDepth);
        // The lower bound avoids a division by zero when shafts are off, while the shader still
        // receives the count of 0. With 50 samples this is 0.02, and the default spread becomes
        // 0.013 a sample.
        var perSample = 1f / Math.Max(SunShaftSampleCount, 1);
        var tint = SunShaftTintColor.ToVector();
        material.SetVector(SrpShaderIDs.SunShaftsParam1, new Vector4(SunShaftSpread * perSample, SunShaftSampleCount, SunShaftBrightness * LinearSpaceBrightness, perSample));
        material.SetVector(SrpShaderIDs.SunShaftsParam2, new Vector4(SunShaftStepMultiplier, SunShaftDecay, SunShaftDither, 0f));
        // The colour is multiplied by its alpha, so a tint with alpha 0 adds no colour.
        material.SetVector(SrpShaderIDs.SunShaftsTintColor, new Vector4(tint.Xyz() * tint.W, tint.W));
    }
}
