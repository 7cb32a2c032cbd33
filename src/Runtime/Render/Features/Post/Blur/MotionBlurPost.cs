/*
 * Smears the current intermediate image and writes the outcome to the next one. Execute acts in
 * the camera render step if the shader check yields a material; it loads the two volume settings
 * into that material, has LineBlur record its part from the current image, and then blits with the
 * same material.
 */
using static SrpEngine.PipelinePostProcessingSetting;

namespace SrpEngine;

/// <summary>Draws the motion blur into the other intermediate target.</summary>
public sealed class MotionBlurPost : IPost
{
    private readonly ShaderCheck shaderCheck = new("motion blur");
    private readonly MotionBlur blur = Volumes.Stack.Get<MotionBlur>();

    /// <summary>
    /// The strength alone decides, so a spread of 0 does not switch the effect off.
    /// </summary>
    public bool IsOpening(PipelineContext context) =>
        context.postProcessing.IsOpenPostComponent(context, PostProcessingFlag.MotionBlur) && blur.IsActive();

    public AttributeFlag GetAttributeFlag(PipelineContext context) => AttributeFlag.Intermediate;

    public void Execute(ProcessStep processStep, PipelineContext pipelineContext)
    {
        if (processStep != ProcessStep.CamerRender
            || !shaderCheck.TryGetMaterial(pipelineContext, pipelineContext.resources.postShaders.motionBlur, out var material))
            return;
        material.SetFloat(MotionBlurConstantBuffer.blurDist, blur.blurSpread.Value);
        material.SetFloat(MotionBlurConstantBuffer.blurStrength, blur.waveStrength.Value);
        var commands = CommandBuffer.Get("PostPosing MotionBlur");
        // Must come before the blit below, which moves on to the next intermediate target.
        LineBlur.Record(commands, RenderTarget.Instance.GetIntermediateColorRT()!, material);
        RenderPipelineUtil.BlitToNextIntermediate(pipelineContext, commands, material, pass: 0);
    }

    private static class MotionBlurConstantBuffer
    {
        public static readonly int blurDist = Shader.Id("_fSampleDist");
        public static readonly int blurStrength = Shader.Id("_fSampleStrength");
    }
}
