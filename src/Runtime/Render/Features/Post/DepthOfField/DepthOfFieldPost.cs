using System.Numerics;
using static SrpEngine.PipelinePostProcessingSetting;

namespace SrpEngine;

/// <summary>Blurs the image by its circle of confusion (CoC) at half size and composites the result in place.</summary>
public sealed class DepthOfFieldPost : IPost
{
    private const float MaxGaussianRadius = 2f;

    private static readonly TargetId Sharp = TargetId.Named(DepthOfFieldConstantBuffer.colorTexture);
    private static readonly TargetId FullCoC = TargetId.Named(DepthOfFieldConstantBuffer.fullCoCTexture);
    private static readonly TargetId Ping = TargetId.Named(DepthOfFieldConstantBuffer.pingTexture);
    private static readonly TargetId Pong = TargetId.Named(DepthOfFieldConstantBuffer.pongTexture);

    private readonly ShaderCheck shaderCheck = new("depth of field");
    private readonly DepthOfField depthOfField = Volumes.Stack.Get<DepthOfField>();
    private readonly bool supportR16 = RenderTextures.SupportsRenderTextureFormat(RenderTextureFormat.R16);

    private enum Pass
    {
        CoCCalculation,
        FragPrefilter,
        FragBlurH,
        FragBlurV,
        FragComposite,
        FragCoCNew,
        FragPrefilterNew,
        FragCombineNew,
        BokehSmallKernel,
        BokehMediumKernel,
        BokehLargeKernel,
        BokehVeryLargeKernel,
        PostFilter,
        AfterAOBlur,
    }

    private static int Width => Math.Max(Cameras.cameraWidth, 1);

    private static int Height => Math.Max(Cameras.camerHeight, 1);

    private RenderTextureFormat CoCFormat => supportR16 ? RenderTextureFormat.R16 : RenderTextureFormat.R8;

    public bool IsOpening(PipelineContext context) =>
        context.postProcessing.IsOpenPostComponent(context, PostProcessingFlag.DepthOfField) && depthOfField.IsActive();

    public AttributeFlag GetAttributeFlag(PipelineContext context) => AttributeFlag.IncludeTransparentDepthMap;

    public void Execute(ProcessStep processStep, PipelineContext pipelineContext)
    {
        if (processStep != ProcessStep.CamerRender
            || !shaderCheck.TryGetMaterial(pipelineContext, pipelineContext.resources.postShaders.depthOfField, out var material))
            return;
        var image = RenderTarget.Instance.GetIntermediateColorRT()!;
        var isGaussian = depthOfField.mode.Value == DepthOfFieldMode.Gaussian;
        // Both modes keep their CoC in alpha. An HDR image stays HDR, or the bloom that follows would lose its sources.
        var blurFormat = isGaussian ? RenderTextureFormat.ARGBHalf : RenderTextures.GetRenderTextureFormat((ColorRtForamt)image.Format, isNeedAlpha: true);
        var half = new RenderTextureDescriptor(Width >> 1, Height >> 1, blurFormat);

        var commands = CommandBuffer.Get("PostPosing DepthOfField");
        commands.AcquireTarget(DepthOfFieldConstantBuffer.colorTexture, image.Descriptor);
        commands.AcquireTarget(DepthOfFieldConstantBuffer.fullCoCTexture, new RenderTextureDescriptor(Width, Height, CoCFormat));
        commands.AcquireTarget(DepthOfFieldConstantBuffer.pingTexture, half);
        commands.AcquireTarget(DepthOfFieldConstantBuffer.pongTexture, half);
        commands.Blit(image, Sharp);
        if (isGaussian)
            Render(commands, material, image, half);
        else
            RenderNewCOC(commands, material, image);
        commands.ReleaseTarget(DepthOfFieldConstantBuffer.colorTexture);
        commands.ReleaseTarget(DepthOfFieldConstantBuffer.fullCoCTexture);
        commands.ReleaseTarget(DepthOfFieldConstantBuffer.pingTexture);
        commands.ReleaseTarget(DepthOfFieldConstantBuffer.pongTexture);
        RenderPipelineUtil.RunAndRevertTarget(pipelineContext, commands);
    }

    private void Render(CommandBuffer commands, Material material, RenderTexture image, RenderTextureDescriptor half)
    {
        var start = depthOfField.gaussianStart.Value;
        var radius = MathF.Min(half.Width / PostMaths.ReferenceHeight * depthOfField.gaussianMaxRadius.Value, MaxGaussianRadius);
        material.SetVector(DepthOfFieldConstantBuffer.coCParams, new Vector4(start, MathF.Max(start, depthOfField.gaussianEnd.Value), radius, 0f));

        commands.AcquireTarget(DepthOfFieldConstantBuffer.halfCoCTexture, half with { Format = CoCFormat });
        commands.Blit(Sharp, FullCoC, material, (int)Pass.CoCCalculation);
        commands.Blit(FullCoC, TargetId.Named(DepthOfFieldConstantBuffer.halfCoCTexture));
        commands.Blit(Sharp, Ping, material, (int)Pass.FragPrefilter);
        commands.Blit(Ping, Pong, material, (int)Pass.FragBlurH);
        commands.Blit(Pong, Ping, material, (int)Pass.FragBlurV);
        commands.SetGlobalTexture(DepthOfFieldConstantBuffer.blurTexture, Ping);
        commands.Blit(Sharp, image, material, (int)Pass.FragComposite);
        commands.ReleaseTarget(DepthOfFieldConstantBuffer.halfCoCTexture);
    }

    private void RenderNewCOC(CommandBuffer commands, Material material, RenderTexture image)
    {
        var kernel = Math.Clamp((int)depthOfField.kernelSize.Value, (int)KernelSize.Small, (int)KernelSize.VeryLarge);
        var (focus, coefficient) = PostMaths.Lens(depthOfField.focusDistance.Value, depthOfField.focalLength.Value, depthOfField.aperture.Value, Height);
        material.SetVector(DepthOfFieldConstantBuffer.newCoCParams, new Vector4(focus, coefficient, PostMaths.MaxCoCRadius(kernel, Height), (float)Height / Width));

        var spread = depthOfField.blurFactor.Value;
        commands.Blit(Sharp, FullCoC, material, (int)Pass.FragCoCNew);
        commands.Blit(Sharp, Ping, material, (int)Pass.FragPrefilterNew);
        commands.Blit(Ping, Pong, material, (int)Pass.BokehSmallKernel + kernel);
        commands.SetGlobalVector(DepthOfFieldConstantBuffer.offsetsID, PostMaths.VerticalBlurOffsets(spread));
        commands.Blit(Pong, Ping, material, (int)Pass.AfterAOBlur);
        commands.SetGlobalVector(DepthOfFieldConstantBuffer.offsetsID, PostMaths.HorizontalBlurOffsets(spread, Width, Height));
        commands.Blit(Ping, Pong, material, (int)Pass.AfterAOBlur);
        commands.SetGlobalTexture(DepthOfFieldConstantBuffer.blurTexture, Pong);
        commands.Blit(Sharp, image, material, (int)Pass.FragCombineNew);
    }

    private static class DepthOfFieldConstantBuffer
    {
        public static readonly int blurTexture = Shader.Id("_BlurTexture");
        public static readonly int colorTexture = Shader.Id("_ColorTexture");
        public static readonly int coCParams = Shader.Id("_CoCParams");
        public static readonly int newCoCParams = Shader.Id("_NewCoCParams");
        public static readonly int fullCoCTexture = Shader.Id("_FullCoCTexture");
        public static readonly int halfCoCTexture = Shader.Id("_HalfCoCTexture");
        public static readonly int pingTexture = Shader.Id("_PingTexture");
        public static readonly int pongTexture = Shader.Id("_PongTexture");
        public static readonly int offsetsID = Shader.Id("_Offsets");
    }
}
