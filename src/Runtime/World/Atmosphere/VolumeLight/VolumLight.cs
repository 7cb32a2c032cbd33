/*
 * Draws the fog in up to four blits, at a size that TargetSize supplies. Execute first lets the
 * profile, the light manager and the fog object write their values to the fog material, then
 * records the blits and runs them. IsBlurred picks the path: through a second target and the blur
 * material, or straight onto the frame. Derived classes change only the size and that choice.
 */
namespace SrpEngine.SrpFeatures;

/// <summary>Renders fog that directional lights shine through into a small target, and lays it over the frame.</summary>
public class VolumLight(SrpVolumLightObject? volumLightObject) : IFeature
{
    private const int FogPass = 0;
    private const int CopyPass = 1;
    private const int BlurPass = 0;
    private const int CompositePass = 1;

    // Blend factors, as materials number them.
    private const int Zero = 0;
    private const int One = 1;
    private const int OneMinusSourceAlpha = 10;

    public AttributeFlag GetAttributeFlag(PipelineContext pipelineContext) => AttributeFlag.DepthMap;

    public void Execute(PassEvent passEvent, PipelineContext pipelineContext)
    {
        var fog = volumLightObject;
        // With any of these missing, nothing is drawn and the material isn't touched.
        if (fog == null || fog.materialFog == null || fog.materialBlur == null || fog.fogProfile == null || TargetSize(pipelineContext) is not { } size)
            return;
        var material = fog.materialFog;
        fog.fogProfile.UpdateMaterialProperties(material, fog.FogColor, fog.FogStartDepth, fog.FogEndDepth);
        fog.lightManager.UpdateShaderVariables(pipelineContext.camera, material);
        fog.UpdateShader(material);
        var isBlurred = IsBlurred(fog);
        material.SetInt(SrpShaderIDs.SrcBlendMode, One);
        // Blurred fog is only copied between its own targets here, so it replaces what they hold.
        // Otherwise the copy lands on the frame and blends as premultiplied colour: fog 0.2 with
        // alpha 0.5 over 0.8 gives 0.2 + 0.4 = 0.6.
        material.SetInt(SrpShaderIDs.DstBlendMode, isBlurred ? Zero : OneMinusSourceAlpha);

        var (first, second) = (TargetId.Named(SrpShaderIDs.MainTex3), TargetId.Named(SrpShaderIDs.MainTex4));
        var frame = RenderTarget.Instance.GetIntermediateColorRT()!;
        var commands = CommandBuffer.Get("VolumLight");
        commands.AcquireTarget(SrpShaderIDs.MainTex3, RenderTextures.GetHDRColorRtDescriptor(pipelineContext, size, needAlpha: true));
        commands.Blit(TargetId.None, first, material, FogPass);
        if (isBlurred)
        {
            commands.AcquireTarget(SrpShaderIDs.MainTex4, RenderTextures.GetColorRtDescriptor(pipelineContext, size, needAlpha: true));
            // The blur reads one target while it writes the other, so the fog is copied to the
            // second and comes back blurred in the first, which the composite then reads.
            commands.Blit(first, second, material, CopyPass);
            commands.Blit(second, first, fog.materialBlur, BlurPass);
            commands.Blit(first, frame, fog.materialBlur, CompositePass);
        }
        else
        {
            commands.Blit(first, frame, material, CopyPass);
        }
        RenderPipelineUtil.RunAndRevertTarget(pipelineContext, commands);
    }

    /// <summary>Null if the pipeline has no settings for this feature.</summary>
    protected virtual RtDimensionSize? TargetSize(PipelineContext context) => context.srpFeaturesSettings.GetCom<VolumeLightSetting>().OrNull()?.rtSize.Value;

    /// <summary>
    /// Any value but middle blurs, including the enum's default of 0.
    /// </summary>
    protected virtual bool IsBlurred(SrpVolumLightObject fog) => fog.vLLevel != VLLevel.middle;
}
