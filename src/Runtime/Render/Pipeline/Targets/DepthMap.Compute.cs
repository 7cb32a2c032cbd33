/*
 * Copies the camera's depth with a compute shader into a texture that is kept between calls and
 * replaced when the camera's size changes. CopyDepthMap comes here if IsGpuDriven holds. The paths
 * that draw or blit depth release the texture, which makes GetDepthmapIdentifier fall back to
 * rtHandle.
 */
namespace SrpEngine;

// Depth that compute shaders can write: needed where culling runs on the GPU.
public sealed partial class DepthMap
{
    private const int DepthBits = 16;

    private static readonly int destTexId = Shader.Id(ComputeParamNames.DestTex);
    private static readonly int sourceTexId = Shader.Id(ComputeParamNames.SourceTex);

    private static RenderTexture? gpuDepthMap;

    /// <summary>The depth texture, whether a blit or a compute shader produced it.</summary>
    public static TargetId GetDepthmapIdentifier(PipelineContext context) =>
        IsGpuDriven(context) && gpuDepthMap != null ? gpuDepthMap : rtHandle.Identifier();

    private static bool IsGpuDriven(PipelineContext context) =>
        (context.gpuDrivenFlag & GPUDrivenFlag.GenDepthMap) != 0 && SystemInfos.IsSupportComputeShader();

    private static void CopyDepthMapInGPU(PipelineContext context, RenderTexture source)
    {
        var target = TryCreateGPUDepthMap(context);
        var shader = context.resources.builtinShaders.copyDepthCS!;
        var kernel = shader.FindKernel("CopyDepth");
        // The group size is read from the shader, so the dispatch adapts to it: with 8 rows per
        // group, a height of 1080 gives (1080 + 7) / 8 = 135 groups, and 1081 gives 136.
        var (groupX, groupY, _) = shader.GetGroupSize(kernel);
        var commands = CommandBuffer.Get("CopyDetphMap(GPUDriven)");
        commands.SetComputeTexture(shader, kernel, destTexId, target);
        commands.SetComputeTexture(shader, kernel, sourceTexId, source);
        // Rounded up, so that the last columns and rows are copied too.
        commands.Dispatch(shader, kernel, (target.Width + groupX - 1) / groupX, (target.Height + groupY - 1) / groupY, 1);
        // Published under the id that the blit path uses too, so shaders read the depth by one
        // name whichever path made it.
        commands.SetGlobalTexture(rtHandle.id, (TargetId)target);
        context.Run(commands);
    }

    private static RenderTexture TryCreateGPUDepthMap(PipelineContext context)
    {
        var (width, height) = (Cameras.cameraWidth, Cameras.camerHeight);
        // A texture of another size is released first, and the null check below then creates one
        // that fits.
        if (gpuDepthMap != null && (gpuDepthMap.Width != width || gpuDepthMap.Height != height))
            ReleaseGPUDepthMap();
        if (gpuDepthMap == null)
        {
            gpuDepthMap = RenderTexture.GetTemporary(RenderTextures.GetGPUDepthRtDescriptor(context, RtDimensionSize.Full, DepthBits));
            gpuDepthMap.Name = "_CameraDepthTexture";
            gpuDepthMap.FilterMode = FilterMode.Point;
        }
        return gpuDepthMap!;
    }

    private static void ReleaseGPUDepthMap() => RenderTexture.ReleaseTemporary(ref gpuDepthMap);
}
