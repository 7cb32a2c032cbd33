/*
 * Builds and destroys what the drawing code needs. BuildMaterials runs when the component is
 * enabled and before a draw that follows a switched stage: Prepare makes each missing material or
 * turns its stage off, and then the combine material gets its keywords from the stages that are
 * left. TryBakeCurves turns the three colour curves into a small lookup texture on the way.
 * Materials and texture are reused from one build to the next and live until DestroyResources.
 */
using SrpEngine;

// The materials and the curve texture, and the checks of their shaders.
public sealed partial class PostEffects
{
    private const int CurveWidth = 256;
    private const int CurveRows = 4;

    private Material? downSampleMaterial;
    private Material? brightPassMaterial;
    private Material? blurPassMaterial;
    private Material? combinePassMaterial;
    private Material? wavePassMaterial;
    private Material? motionBlurPassMaterial;
    private Texture2D? curveTex;

    /// <summary>Creates the material that a stage needs, or turns the stage off if its shader can't be used.</summary>
    private static void Prepare(ref bool stage, string stageName, ref Material? material, Shader? shader, string shaderName)
    {
        // An existing material is kept, so a shader field that changes later has no effect on it.
        if (!stage || material != null)
            return;
        // Writes to the stage's own field, so the stage stays off until it is switched on again.
        stage = ShaderCheck.IsUsable(shader);
        if (stage)
            material = new Material(shader);
        else
            Log.Warning($"The system does not support the {shaderName} shader, turn off the {stageName}.");
    }

    /// <summary>
    /// Only the combine shader is vital, since BuildMaterials makes its material whichever stages
    /// are on. Any other unusable shader costs just its stage.
    /// </summary>
    private bool CheckSupport()
    {
        var isSupported = ShaderCheck.IsUsable(combinePassShader);
        if (!isSupported)
            Log.Warning("The system does not support the combine pass shader.");
        return isSupported;
    }

    private void BuildMaterials()
    {
        rebuildResource = false;
        // Bloom needs three materials. The first failure clears enableBloom, so the remaining
        // bloom calls return at once and only one warning appears.
        Prepare(ref enableBloom, "bloom", ref downSampleMaterial, downSampleShader, "down sample");
        Prepare(ref enableBloom, "bloom", ref brightPassMaterial, brightPassShader, "bright pass");
        Prepare(ref enableBloom, "bloom", ref blurPassMaterial, blurPassShader, "blur pass");
        // Shares its material with bloom; if bloom has just made it, this call does nothing.
        Prepare(ref enableBlur, "blur", ref blurPassMaterial, blurPassShader, "blur pass");
        Prepare(ref enableBlur, "blur", ref wavePassMaterial, wavePassShader, "wave pass");
        Prepare(ref enableMotionBlur, "motion blur", ref motionBlurPassMaterial, motionBlurPassShader, "motion blur pass");

        var combine = combinePassMaterial = combinePassMaterial.OrNull() ?? new Material(combinePassShader);
        // The keywords come after the Prepare calls because those may have cleared the flags read
        // here.
        combine.SetKeyword("_BLOOM_SCREEN", enableBloom && bloomBlendMode == BloomBlendMode.Screen);
        combine.SetKeyword("_BLOOM_ADD", enableBloom && bloomBlendMode == BloomBlendMode.Add);
        // Curves are baked only while their stage is on, and one missing curve leaves the keyword
        // off.
        combine.SetKeyword("_COLOR_CURVE", enableColorCurve && TryBakeCurves());
        combine.SetKeyword("_SATURATION", enableSaturation);
        combine.SetKeyword("_VIGNETTE_INTENSITY", enableVignette);
    }

    private bool TryBakeCurves()
    {
        if (redChannelCurve is null || greenChannelCurve is null || blueChannelCurve is null)
            return false;
        // Linear, because the texels are curve values and not colours.
        curveTex = curveTex.OrNull() ?? new Texture2D(CurveWidth, CurveRows, linear: true) { WrapMode = TextureWrapMode.Clamp };
        ReadOnlySpan<AnimationCurve> curves = [redChannelCurve, greenChannelCurve, blueChannelCurve];
        for (var row = 0; row < curves.Length; row++)
        {
            for (var x = 0; x < CurveWidth; x++)
            {
                // Row 0 holds red, row 1 green and row 2 blue, each as grey. Texel 128 holds the
                // curve at 128 / 256 = 0.5, and results outside 0 to 1 are cut off.
                var value = Maths.Clamp01(curves[row].Evaluate((float)x / CurveWidth));
                curveTex.SetPixel(x, row, new Color(value, value, value));
            }
        }
        curveTex.Apply();
        return true;
    }

    private void DestroyResources()
    {
        foreach (var resource in (ReadOnlySpan<EngineObject?>)
            [downSampleMaterial, brightPassMaterial, blurPassMaterial, combinePassMaterial, wavePassMaterial, motionBlurPassMaterial, curveTex])
            DestroyNow(resource);
    }
}
