using System.Numerics;

namespace SrpEngine.Cluster;

/// <summary>The stages that run once for a camera: they leave the visible clusters, and optionally triangles, in append buffers.</summary>
internal static class ClusterCulling
{
    public static void Culling(PipelineContext context, ClusterContext clusters)
    {
        var commands = CommandBuffer.Get("CSCulster Culling(GPUDriven)");
        ClusterGPUCulling(context, clusters, commands);
        if (context.clusterSetting.useTriangleCulling)
            TriangleGPUCulling(context, clusters, commands);
        context.Run(commands);
    }

    /// <summary>Sets up culling by size in pixels, or switches it off.</summary>
    public static void TryUseSizeCulling(PipelineContext context, CommandBuffer commands, ClusterKernel kernel, ClusterSetting.SizeSetting? size)
    {
        var isUsed = size is not null && (context.isMainCamera || IsSceneViewDebug(context));
        kernel.SetInt(ClusterShaderID.IsUseSizeCulling, isUsed ? 1 : 0);
        if (!isUsed)
            return;
        commands.SetComputeMatrix(kernel.Shader, SrpEngine.Culling.CullingShaderID.CameraVPMatrix, CameraUtility.GetGpuVpMatrix(CameraOf(context), renderIntoTexture: false));
        commands.SetGlobalVector(ClusterShaderID.CameraParams, new Vector4(Cameras.mainCameraWidth, Cameras.mainCamerHeight, 0f, 0f));
        commands.SetGlobalVector(ClusterShaderID.SizeCullingParams, new Vector4(size!.nearDistance, size.farDistance, size.nearSize, size.farSize));
    }

    /// <summary>The editor's camera shows what the main camera's culling leaves.</summary>
    private static bool IsSceneViewDebug(PipelineContext context) => context.isEditModeCamera && Cameras.mainCamera != null;

    private static Camera CameraOf(PipelineContext context) => IsSceneViewDebug(context) ? Cameras.mainCamera! : context.camera;

    private static void ClusterGPUCulling(PipelineContext context, ClusterContext clusters, CommandBuffer commands)
    {
        var (kernel, buffers) = (new ClusterKernel(commands, context.clusterSetting.cullingShader!, "CSCulsterGPUCulling"), clusters.buffers);
        SetCullingInputs(context, clusters, commands, kernel);
        commands.SetCounter(buffers.clusterGPUCulingAppendBuffer, 0);
        kernel.Bind(ClusterShaderID.ClusterVisibleList_OUT, buffers.clusterGPUCulingAppendBuffer);
        kernel.DispatchThreads(clusters.ClusterCount);
        commands.CopyCounter(buffers.clusterGPUCulingAppendBuffer, buffers.countersBuffer, ClusterBuffers.ClusterCounterOffset);
    }

    private static void TriangleGPUCulling(PipelineContext context, ClusterContext clusters, CommandBuffer commands)
    {
        ClusterBatching.StatisticsDispatchCountPass(context, clusters, commands, isStaticTriangle: true);
        var (kernel, buffers) = (new ClusterKernel(commands, context.clusterSetting.triangleCullingShader!, "CSTriangleGPUCulling"), clusters.buffers);
        SetCullingInputs(context, clusters, commands, kernel);
        commands.SetComputeFloat(kernel.Shader, ClusterShaderID.ClusterVerticesScale, clusters.clusterData.verticesScale);
        commands.SetCounter(buffers.triangleGPUCulingAppendBuffer, 0);
        kernel.Bind(ClusterShaderID.ClusterVertices, buffers.verticesBuffer);
        kernel.Bind(ClusterShaderID.ClusterIndices, buffers.indicesBuffer);
        kernel.Bind(ClusterShaderID.ClusterVisibleList_IN, buffers.clusterGPUCulingAppendBuffer);
        kernel.Bind(ClusterShaderID.TriangleVisibleList_OUT, buffers.triangleGPUCulingAppendBuffer);
        kernel.SetInt(ClusterShaderID.ClusterPerIndicesCount, ClusterCore.ClusterIndicesCount);
        kernel.DispatchIndirect(buffers.dispatchIndirectBufferWithArgs);
        commands.CopyCounter(buffers.triangleGPUCulingAppendBuffer, buffers.countersBuffer, ClusterBuffers.TriangleCounterOffset);
    }

    private static void SetCullingInputs(PipelineContext context, ClusterContext clusters, CommandBuffer commands, ClusterKernel kernel)
    {
        kernel.Bind(ClusterShaderID.ClusterPerObjectDatasCS, clusters.buffers.clusterPerObjectDataCSBuffer);
        kernel.Bind(ClusterShaderID.ClusterClusterDataArray, clusters.buffers.clusterDataBuffer);
        kernel.SetInt(ClusterShaderID.ClusterMaxCount, clusters.ClusterCount);
        var isSceneViewDebug = IsSceneViewDebug(context);
        GPUCullingUtility.UseFrustumCulling(context, commands, kernel.Shader, isSceneViewDebug);
        GPUCullingUtility.UseHizCulling(context, commands, kernel.Shader, kernel.Index, isSceneViewDebug);
        GPUCullingUtility.UseBackfaceCulling(context, commands, kernel.Shader, isSceneViewDebug);

        // In perspective, which side of a triangle shows depends on where the camera is, not on where it looks.
        var camera = CameraOf(context);
        commands.SetComputeVector(kernel.Shader, ClusterShaderID.CameraPos, new Vector4(camera.ViewPosition, camera.HasParallelRays ? 0f : 1f));
    }
}
