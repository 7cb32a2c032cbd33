namespace SrpEngine.Cluster;

/// <summary>The stages that run before each pass: they sort what is visible into batches and write the draw arguments.</summary>
internal static class ClusterBatching
{
    /// <param name="context">The camera's context.</param>
    /// <param name="clusters">The culled clusters.</param>
    /// <param name="commands">Records the stages.</param>
    /// <param name="sizeSetting">The smallest clusters that the pass draws; null for all. The triangle path draws all.</param>
    public static void Record(PipelineContext context, ClusterContext clusters, CommandBuffer commands, ClusterSetting.SizeSetting? sizeSetting)
    {
        var setting = context.clusterSetting;
        CluterClearPass(clusters, new ClusterKernel(commands, setting.cullingShader!, "CSClusterClear"));
        StatisticsDispatchCountPass(context, clusters, commands, setting.useTriangleCulling);
        if (setting.useTriangleCulling)
        {
            TriangleBatchPass(clusters.buffers, new ClusterKernel(commands, setting.triangleCullingShader!, "CSTriangleBatch"));
            TriangleRenderPass(clusters, new ClusterKernel(commands, setting.triangleCullingShader!, "CSTriangleRender"));
            return;
        }
        var batchKernel = new ClusterKernel(commands, setting.cullingShader!, "CSCulsterBatch");
        ClusterCulling.TryUseSizeCulling(context, commands, batchKernel, sizeSetting);
        CluterBatchPass(clusters.buffers, batchKernel);
        CluterBatchCompactionPass(clusters, new ClusterKernel(commands, setting.cullingShader!, "CSClusterBatchCompaction"));
    }

    /// <summary>Turns the number of visible clusters into dispatch arguments: a thread for each, or for each of their triangles.</summary>
    public static void StatisticsDispatchCountPass(PipelineContext context, ClusterContext clusters, CommandBuffer commands, bool isStaticTriangle)
    {
        var kernel = isStaticTriangle
            ? new ClusterKernel(commands, context.clusterSetting.triangleCullingShader!, "CSStatisticsTraingleDispatchCount")
            : new ClusterKernel(commands, context.clusterSetting.cullingShader!, "CSStatisticsDispatchCount");
        commands.SetGlobalInt(ClusterShaderID.ClusterPerTriangleCount, ClusterCore.ClusterTriangleCount);
        kernel.Bind(ClusterShaderID.ClusterCounters, clusters.buffers.countersBuffer);
        kernel.Bind(ClusterShaderID.DispatchIndirectBufferWithArgs, clusters.buffers.dispatchIndirectBufferWithArgs);
        kernel.DispatchGroups(1);
    }

    private static void BindDrawArguments(ClusterContext clusters, ClusterKernel kernel)
    {
        kernel.SetInt(ClusterShaderID.ClusterBatchCount, clusters.BatchCount);
        kernel.Bind(ClusterShaderID.IndirectBufferWithArgs, clusters.buffers.indirectBufferWithArgs);
        kernel.Bind(ClusterShaderID.TriangleIndirectBufferWithArgs, clusters.buffers.triangleIndirectBufferWithArgs);
    }

    private static void CluterClearPass(ClusterContext clusters, ClusterKernel kernel)
    {
        BindDrawArguments(clusters, kernel);
        kernel.DispatchGroups(clusters.BatchCount);
    }

    private static void CluterBatchPass(ClusterBuffers buffers, ClusterKernel kernel)
    {
        kernel.Bind(ClusterShaderID.ClusterClusterDataArray, buffers.clusterDataBuffer);
        kernel.Bind(ClusterShaderID.ClusterCounters, buffers.countersBuffer);
        kernel.Bind(ClusterShaderID.ClusterBatchArray, buffers.batchBuffer);
        kernel.Bind(ClusterShaderID.ClusterPerObjectDatasCS, buffers.clusterPerObjectDataCSBuffer);
        kernel.Bind(ClusterShaderID.ClusterVisibleList_IN, buffers.clusterGPUCulingAppendBuffer);
        kernel.Bind(ClusterShaderID.ClusterBatchVisible_OUT, buffers.clustertResultVisibleBuffer);
        kernel.Bind(ClusterShaderID.IndirectBufferWithArgs, buffers.indirectBufferWithArgs);
        kernel.DispatchIndirect(buffers.dispatchIndirectBufferWithArgs);
    }

    private static void CluterBatchCompactionPass(ClusterContext clusters, ClusterKernel kernel)
    {
        kernel.Bind(ClusterShaderID.ClusterBatchArray, clusters.buffers.batchBuffer);
        kernel.Bind(ClusterShaderID.ClusterBatchVisible_IN, clusters.buffers.clustertResultVisibleBuffer);
        kernel.Bind(ClusterShaderID.ClusterBatchVisible_OUT, clusters.buffers.clustertResultVisibleCompactionBuffer);
        kernel.DispatchGroups(clusters.BatchCount);
    }

    private static void TriangleBatchPass(ClusterBuffers buffers, ClusterKernel kernel)
    {
        kernel.Bind(ClusterShaderID.ClusterCounters, buffers.countersBuffer);
        kernel.Bind(ClusterShaderID.ClusterBatchArray, buffers.batchBuffer);
        kernel.Bind(ClusterShaderID.TriangleVisibleList_IN, buffers.triangleGPUCulingAppendBuffer);
        kernel.Bind(ClusterShaderID.TriangleBatchVisible_OUT, buffers.triangleResultVisibleBuffer);
        kernel.Bind(ClusterShaderID.TriangleIndirectBufferWithArgs, buffers.triangleIndirectBufferWithArgs);
        kernel.DispatchIndirect(buffers.dispatchIndirectBufferWithArgs);
    }

    private static void TriangleRenderPass(ClusterContext clusters, ClusterKernel kernel)
    {
        BindDrawArguments(clusters, kernel);
        kernel.DispatchGroups(1);
    }
}
