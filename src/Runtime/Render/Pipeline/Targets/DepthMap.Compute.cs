namespace SrpEngine;

// Depth that compute shaders can write: needed where culling runs on the device.
public sealed partial class DepthMap
{
    private static RenderTexture? gpuDepthMap;

    /// <summary>The depth map, whoever has made it.</summary>
    public static TargetId GetDepthmapIdentifier(PipelineContext context) => IsGpuDriven(context) ? gpuDepthMap : rtHandle.Identifier();

    private static bool IsGpuDriven(PipelineContext context) =>
        (context.gpuDrivenFlag & GPUDrivenFlag.GenDepthMap) != 0 && SystemInfos.IsSupportComputeShader();

    private static void CopyDepthMapInGPU(PipelineContext context, RenderTexture source)
    {
    }

    private static void ReleaseGPUDepthMap()
    {
        RenderTexture.ReleaseTemporary(gpuDepthMap);
        gpuDepthMap = null;
    }
}
