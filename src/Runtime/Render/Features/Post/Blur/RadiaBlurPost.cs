/*
 * Smears the image away from a chosen point, with optional shake and distortion, and writes the
 * outcome to the next intermediate target. Execute checks the step and the shader, then Render
 * loads the volume settings into the material, lets LineBlur record from the current image and
 * finishes with a blit. Unlike the motion blur, it takes a ready material from the resources, not
 * one obtained from the shader check.
 */
using System.Numerics;
using static SrpEngine.PipelinePostProcessingSetting;

namespace SrpEngine;

/// <summary>Draws the radial blur into the other intermediate target.</summary>
public sealed class RadiaBlurPost : IPost
{
    private readonly ShaderCheck shaderCheck = new("radial blur");
    private readonly RadiaBlur blur = Volumes.Stack.Get<RadiaBlur>();

    public bool IsOpening(PipelineContext context) =>
        context.postProcessing.IsOpenPostComponent(context, PostProcessingFlag.RadiaBlur) && blur.IsActive();

    public AttributeFlag GetAttributeFlag(PipelineContext context) => AttributeFlag.Intermediate;

    public void Execute(ProcessStep processStep, PipelineContext pipelineContext)
    {
        if (processStep != ProcessStep.CamerRender)
            return;
        var material = pipelineContext.resources.postMaterials.radiaBlurMat;
        // A missing material reaches the check as a null shader, and the call to Render counts on
        // the check refusing that.
        if (shaderCheck.Passes(material.OrNull()?.Shader))
            Render(pipelineContext, material!);
    }

    private void Render(PipelineContext context, Material material)
    {
        material.SetFloat(RadiaBlurConstantBuffer.blurFactor, blur.blurFactor.Value);
        material.SetVector(RadiaBlurConstantBuffer.blurCenter, new Vector4(blur.blurCenter.Value, 0f, 0f));
        material.SetFloat(RadiaBlurConstantBuffer.shakeStrength, blur.shakeStrength.Value);
        // Either value is enough: a speed of 0 with a strength of 0.2 still turns distortion on.
        var distorts = blur.distortSpeed.Value > 0f || blur.distortStrength.Value > 0f;
        // Written in both cases, since the material keeps its keywords between calls and would
        // otherwise go on distorting after the settings return to 0.
        material.SetKeyword("_DISTORTION", distorts);
        // With distortion off these three keep their former values on the material, so the extra
        // colour is not updated either.
        if (distorts)
        {
            material.SetFloat(RadiaBlurConstantBuffer.distortSpeed, blur.distortSpeed.Value);
            material.SetFloat(RadiaBlurConstantBuffer.distortStrength, blur.distortStrength.Value);
            material.SetColor(RadiaBlurConstantBuffer.additionalColor, blur.additionalColor.Value);
        }
        var commands = CommandBuffer.Get("PostPosing RadiaBlur");
        LineBlur.Record(commands, RenderTarget.Instance.GetIntermediateColorRT()!, material);
        RenderPipelineUtil.BlitToNextIntermediate(context, commands, material, pass: 0);
    }

    private static class RadiaBlurConstantBuffer
    {
        public static readonly int blurFactor = Shader.Id("_BlurFactor");
        public static readonly int blurCenter = Shader.Id("_BlurCenter");
        public static readonly int shakeStrength = Shader.Id("_ShakeStrength");
        public static readonly int additionalColor = Shader.Id("_AdditionalColor");
        public static readonly int distortSpeed = Shader.Id("_DistortSpeed");
        public static readonly int distortStrength = Shader.Id("_DistortStrength");
    }
}
