using System.Numerics;

namespace SrpEngine.Cluster;

/// <summary>Records one indirect draw for each batch, in which every instance is a cluster.</summary>
internal static class ClusterDrawUtility
{
    private const string LightmapKeyword = "LIGHTMAP_ON", TriangleKeyword = "_CLUSTER_TRIANGLE_CULLING_ON";

    public static void DrawPass(PipelineContext context, ClusterContext clusters, CommandBuffer commands, in ClusterDrawSetting setting, PropertyBlock block)
    {
        SetGeometry(clusters, commands);
        commands.SetKeyword(TriangleKeyword, context.clusterSetting.useTriangleCulling);
        var planes = Cameras.GetFrustumPlanes(context);
        foreach (var batch in clusters.clusterData.clusterBatchList)
        {
            // A map with many rooms has many batches, and even a draw of no clusters costs time.
            if (!CPUCullingUtility.TestPlanesAABB(planes, batch.Bounds.Center, batch.Bounds.Extents))
                continue;
            var material = clusters.materialBinder.GetMaterial(batch.batchIndex);
            var pass = material.OrNull()?.FindPass(setting.shaderPassName) ?? -1;
            if (pass < 0 || (setting.IgnoreAlphaTest && batch.renderQueue == ClusterCore.AlphaTestQueue))
                continue;
            commands.SetGlobalInt(ClusterShaderID.ClusterDataIndicesOffset, batch.bufferOffset);
            commands.SetKeyword(LightmapKeyword, batch.isLightmapOn && setting.useLightmap);
            UpdateDrawSetting(clusters, batch, block, setting);
            if ((setting.perObjectData & ObjectData.ReflectionProbes) != 0)
                ReflectionProbeUtility.SelectVariant(material!, block);
            var argumentsOffset = IndirectDrawArguments.ByteCount * batch.batchIndex;
            commands.DrawIndirect(clusters.clusterMesh, 0, material!, pass, clusters.buffers.indirectBufferWithArgs, argumentsOffset, block);
        }
        commands.DisableKeyword(LightmapKeyword);
        commands.DisableKeyword(TriangleKeyword);
    }

    private static void UpdateDrawSetting(ClusterContext clusters, ClusterBatchItemData batch, PropertyBlock block, in ClusterDrawSetting setting)
    {
        block.Clear();
        if (setting.useLightmap)
        {
            block.SetTexture(PerObjectProperties.Lightmap, batch.Lightmaps);
            block.SetVector(PerObjectProperties.LightmapDecode, new Vector4(Engine.Lightmap.DefaultRange, 1f, 0f, 0f));
        }
        if ((setting.perObjectData & ObjectData.LightProbe) != 0)
            LightProbeUtility.SampleLightProbe(Vector3.Zero, block);
        if ((setting.perObjectData & ObjectData.ReflectionProbes) != 0 && clusters.rooms.FindProbe(batch) is { } probe)
            ReflectionProbeUtility.UpdateReflectionProbeMaterialProperty(block, probe, 0, weight: 1f);
    }

    private static void SetGeometry(ClusterContext clusters, CommandBuffer commands)
    {
        var (data, buffers) = (clusters.clusterData, clusters.buffers);
        commands.SetGlobalInt(ClusterShaderID.ClusterVerticesCount, (int)data.verticesCount);
        commands.SetGlobalFloat(ClusterShaderID.ClusterVerticesScale, data.verticesScale);
        commands.SetGlobalFloat(ClusterShaderID.ClusterVerticesUVScale, data.verticesUVScale);
        commands.SetGlobalBuffer(ClusterShaderID.ClusterVertices, buffers.verticesBuffer);
        commands.SetGlobalBuffer(ClusterShaderID.ClusterIndices, buffers.indicesBuffer);
        commands.SetGlobalBuffer(ClusterShaderID.ClusterClusterDataArray, buffers.clusterDataBuffer);
        commands.SetGlobalBuffer(ClusterShaderID.ClusterVisibleArrayVS, buffers.clustertResultVisibleCompactionBuffer);
        commands.SetGlobalBuffer(ClusterShaderID.TriangleVisibleArrayVS, buffers.triangleResultVisibleBuffer);
        commands.SetGlobalBuffer(ClusterShaderID.ClusterPerObjectDatasVS, buffers.clusterPerObjectDataVSBuffer);
    }
}
