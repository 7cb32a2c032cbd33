using System.Numerics;
using static SrpEngine.PipelinePostProcessingSetting;

namespace SrpEngine;

/// <summary>Estimates occlusion from depth, blurs it, and multiplies the full-size image by it in place.</summary>
public sealed class AmbientOcclusionPost : IPost
{
    private const string ShaderName = "SrpEngine/Post/AmbientOcclusion";

    private static readonly TargetId Ping = TargetId.Named(AmbientOcclusionConstantBuffer.rtHandle1);
    private static readonly TargetId Pong = TargetId.Named(AmbientOcclusionConstantBuffer.rtHandle2);

    private readonly ShaderCheck shaderCheck = new("ambient occlusion");
    private readonly AmbientOcclusion m_Settings = Volumes.Stack.Get<AmbientOcclusion>();

    private enum Pass { Estimate, BlurHorizontal, BlurVertical, BlurDiagonal, Composite }

    public bool IsOpening(PipelineContext context) =>
        context.postProcessing.IsOpenPostComponent(context, PostProcessingFlag.AmbientOcclusion) && m_Settings.IsActive();

    public AttributeFlag GetAttributeFlag(PipelineContext context) => AttributeFlag.IncludeTransparentDepthMap;

    public void Execute(ProcessStep processStep, PipelineContext pipelineContext)
    {
        if (processStep == ProcessStep.CamerRender
            && shaderCheck.TryGetMaterial(pipelineContext, pipelineContext.resources.postShaders.ambientOcclusion, out var material))
            Render(pipelineContext, material);
    }

    private void Render(PipelineContext context, Material material)
    {
        var size = m_Settings.mode.Value;
        var parameters = new Vector4(m_Settings.intensity.Value, m_Settings.radius.Value, (int)size / 100f, m_Settings.quaility.Value);
        material.SetVector(AmbientOcclusionConstantBuffer.paramsId, parameters);
        var descriptor = RenderTextures.GetColorRtDescriptor(context, size, needAlpha: false) with { Linear = true };

        var commands = CommandBuffer.Get("AmbientOcclusion");
        // The 16 bits of the depth copy are too coarse to reconstruct normals from, so the depth buffer itself is read.
        commands.SetGlobalTexture(AmbientOcclusionConstantBuffer.depth, RenderTarget.Instance.GetIntermediateDepthRT());
        commands.AcquireTarget(AmbientOcclusionConstantBuffer.rtHandle1, descriptor);
        commands.AcquireTarget(AmbientOcclusionConstantBuffer.rtHandle2, descriptor);
        // A game's own shader may read the image. Its last pass may replace it instead of multiplying it in place, and so gets it at full size.
        var image = RenderTarget.Instance.GetIntermediateColorRT()!;
        var (source, fullSource) = (TargetId.None, TargetId.None);
        if (material.Shader.Name != ShaderName)
        {
            (source, fullSource) = (TargetId.Named(AmbientOcclusionConstantBuffer.rtHandle0), TargetId.Named(AmbientOcclusionConstantBuffer.imageCopy));
            commands.AcquireTarget(AmbientOcclusionConstantBuffer.rtHandle0, image.Descriptor with { Width = descriptor.Width, Height = descriptor.Height });
            commands.AcquireTarget(AmbientOcclusionConstantBuffer.imageCopy, image.Descriptor);
            commands.Blit(image, source);
            commands.Blit(image, fullSource);
        }
        commands.Blit(source, Ping, material, (int)Pass.Estimate);
        commands.Blit(Ping, Pong, material, (int)Pass.BlurHorizontal);
        commands.Blit(Pong, Ping, material, (int)Pass.BlurVertical);
        commands.Blit(Ping, Pong, material, (int)Pass.BlurDiagonal);
        commands.SetGlobalTexture(AmbientOcclusionConstantBuffer.occlusionTexture, Pong);
        commands.SetGlobalColor(AmbientOcclusionConstantBuffer.occlusionColor, m_Settings.color.Value);
        commands.Blit(fullSource, image, material, (int)Pass.Composite);
        commands.ReleaseTarget(AmbientOcclusionConstantBuffer.rtHandle0);
        commands.ReleaseTarget(AmbientOcclusionConstantBuffer.imageCopy);
        commands.ReleaseTarget(AmbientOcclusionConstantBuffer.rtHandle1);
        commands.ReleaseTarget(AmbientOcclusionConstantBuffer.rtHandle2);
        RenderPipelineUtil.RunAndRevertTarget(context, commands);
    }

    private static class AmbientOcclusionConstantBuffer
    {
        public static readonly int paramsId = Shader.Id("_ScreenSpaceOcclusionParams");
        public static readonly int rtHandle0 = Shader.Id("_SSAO_SrcTexture");
        public static readonly int rtHandle1 = Shader.Id("_SSAO_Tex1");
        public static readonly int rtHandle2 = Shader.Id("_SSAO_Tex2");
        public static readonly int imageCopy = Shader.Id("_SSAO_Image");
        public static readonly int depth = Shader.Id("_SSAO_Depth");
        public static readonly int occlusionTexture = Shader.Id("_ScreenSpaceOcclusionTexture");
        public static readonly int occlusionColor = Shader.Id("_ScreenSpaceOcclusionColor");
    }
}
