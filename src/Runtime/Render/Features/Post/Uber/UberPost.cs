/*
 * Turns what earlier posts left in the shared UberData into keywords, vectors and textures on one
 * material, and draws the camera's image through it. Execute picks the destination: the next
 * intermediate target if something later still needs the image, otherwise the final blit, for
 * which the pass registers itself with RenderTarget. Both routes go through SetupRender just
 * before they record their blit. PostProcessing clears the data before its posts run and puts this
 * pass last, so the values have to be written in between.
 */
namespace SrpEngine;

/// <summary>Applies bloom, the colour lookup and the distortion wave in one pass, which is also the final blit where it can be.</summary>
public sealed class UberPost(UberData uberData) : IExecute, IBlit
{
    private const string BufferName = "UberPost";

    private readonly ShaderCheck shaderCheck = new("uber");

    public void Execute(ProcessStep processStep, PipelineContext pipelineContext)
    {
        // With no flag set the image stays in its current target and no copy is made. SetupRender
        // uses the uber shader without a null test of its own, so it relies on this check.
        if (processStep != ProcessStep.CamerRender || !uberData.IsActive() || !shaderCheck.Passes(pipelineContext.resources.postShaders.uber))
            return;
        // A later camera that asks for Intermediate, or a feature that runs after post-processing,
        // still works on the image, so it can't go straight to the back buffer.
        var isImageNeededLater = (pipelineContext.nextCamerasAttributeFlag & AttributeFlag.Intermediate) != 0
            || Features.Instance.HasFeatures(PassEvent.AfterRenderingPostProcessing, pipelineContext);
        if (isImageNeededLater)
        {
            BlitToNextImtermediate(pipelineContext);
            return;
        }
        // Registered before the attempt, so that a final blit that goes ahead uses this material.
        RenderTarget.Instance.SetFinalBlit(this);
        RenderTarget.Instance.TryFinalBlit(pipelineContext);
    }

    public void BlitToBackBuffer(PipelineContext pipelineContext, TargetId colorRT)
    {
        var commands = CommandBuffer.Get(BufferName);
        // SetupRender is an argument, so it runs first and its bloom texture binding is recorded
        // ahead of the blit.
        RenderPipelineUtil.BlitToBackBuffer(pipelineContext, commands, colorRT, SetupRender(pipelineContext, commands));
        CommandBuffer.Release(commands);
    }

    private void BlitToNextImtermediate(PipelineContext context)
    {
        var commands = CommandBuffer.Get(BufferName);
        RenderPipelineUtil.BlitToNextIntermediate(context, commands, SetupRender(context, commands));
    }

    private Material SetupRender(PipelineContext context, CommandBuffer commands)
    {
        var material = context.TryGetSharedMaterial(context.resources.postShaders.uber!);
        // The material is shared and keeps its state, so each keyword is set to on or off. Bloom
        // with a dirt intensity of 0, for example, gives _BLOOM on and _LENS_DIRT off, and at most
        // one of the two lookup keywords is on.
        material.SetKeyword(ShaderKeywordStrings.Unscaled, RenderTarget.Instance.IsUnscaled);
        material.SetKeyword("_BLOOM", uberData.bloomIsActed);
        material.SetKeyword("_LENS_DIRT", uberData.bloomIsActed && uberData.bloomDirtIntensity > 0f);
        material.SetKeyword("_COLOR_LUT", uberData.colorLutIsActed && !uberData.isUserColorLut);
        material.SetKeyword("_USER_COLOR_LUT", uberData.colorLutIsActed && uberData.isUserColorLut);
        material.SetKeyword("_DISTORTION_WAVE", uberData.distortionIsActed && uberData.distortionMode == DistortionMode.Wave);
        material.SetVector(UberConstantBuffer.bloomParams, uberData.bloomParams);
        material.SetVector(UberConstantBuffer.lensDirtParams, uberData.bloomDirtScaleOffset);
        material.SetFloat(UberConstantBuffer.lensDirtIntensity, uberData.bloomDirtIntensity);
        material.SetTexture(UberConstantBuffer.lensDirtTexture, uberData.bloomDirtTexture);
        material.SetVector(UberConstantBuffer.lutParams, uberData.lutParams);
        material.SetVector(UberConstantBuffer.distortionParams, uberData.distortionParams);
        // Clear leaves the id as it was, so without the flag it could name a target of an earlier
        // frame.
        if (uberData.bloomIsActed)
            commands.SetGlobalTexture(UberConstantBuffer.bloomTexture, TargetId.Named(uberData.bloomTexture));
        return material;
    }

    private static class UberConstantBuffer
    {
        public static readonly int bloomParams = Shader.Id("_Bloom_Params");
        public static readonly int bloomTexture = Shader.Id("_Bloom_Texture");
        public static readonly int lensDirtTexture = Shader.Id("_LensDirt_Texture");
        public static readonly int lensDirtParams = Shader.Id("_LensDirt_Params");
        public static readonly int lensDirtIntensity = Shader.Id("_LensDirt_Intensity");
        public static readonly int lutParams = Shader.Id("_Lut_Params");
        public static readonly int distortionParams = Shader.Id("_Distortion_Params");
    }
}
