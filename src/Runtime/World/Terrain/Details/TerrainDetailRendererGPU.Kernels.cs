using System.Numerics;

namespace SrpEngine.Terrain;

// The dispatches of TerrainDetailCulling.compute.
public sealed partial class TerrainDetailRendererGPU
{
    /// <summary>Full density up to 1000 m.</summary>
    private static readonly Vector4 NoDensityCulling = new(0f, 1000f, 1f, 1f);

    private void PackingPass(CommandBuffer commands, ComputeShader shader)
    {
        if (isPacked)
            return;
        isPacked = true;
        var kernel = shader.FindKernel("CSTerrainDetailPacking");
        commands.SetComputeInt(shader, TerrainShaderID.ObjectToWorldArraySize, instanceCount);
        commands.SetComputeBuffer(shader, kernel, TerrainShaderID.ObjectToWorldArray, objToWorldBuffer);
        commands.SetComputeTexture(shader, kernel, TerrainShaderID.ObjectToWorldRWTex, objToWorldRWTex);
        commands.Dispatch(shader, kernel, TerrainUtility.GroupCount(instanceCount), 1, 1);
    }

    private void ClearPass(CommandBuffer commands, ComputeShader shader)
    {
        var kernel = shader.FindKernel("CSTerrainDetailClear");
        commands.SetComputeInt(shader, TerrainShaderID.DetailBatchCount, lodCount);
        commands.SetComputeInt(shader, TerrainShaderID.DetailOwnTilesCountersSize, ownTilesCounters.Length);
        BindCounters(commands, shader, kernel);
        commands.Dispatch(shader, kernel, TerrainUtility.GroupCount(ownTilesCounters.Length), 1, 1);
    }

    private void CullingPass(PipelineContext context, CommandBuffer commands, DetailSetting.GpuSetting setting)
    {
        var shader = setting.cullingShader!;
        var kernel = shader.FindKernel("CSTerrainDetailCulling");
        BindCounters(commands, shader, kernel);
        commands.SetComputeBuffer(shader, kernel, TerrainShaderID.ObjectToWorldArray, objToWorldBuffer);
        commands.SetComputeBuffer(shader, kernel, TerrainShaderID.DetailOwnTilesBornIndices, ownTilesBuffer);
        commands.SetComputeBuffer(shader, kernel, TerrainShaderID.DetailOwnTilesPositions, ownTilesPositionBuffer);
        commands.SetComputeTexture(shader, kernel, TerrainShaderID.ObjectToWorldIndicesRWTex, objToWorldIndicesRWTex);
        SetCullingValues(context, commands, setting, kernel);

        var chunk = Math.Clamp(setting.maxCount, 1, instanceCount);
        for (var first = 0; first < instanceCount; first += chunk)
        {
            var count = Math.Min(chunk, instanceCount - first);
            commands.SetComputeInt(shader, TerrainShaderID.DetailFirstInstance, first);
            commands.SetComputeInt(shader, TerrainShaderID.ObjectToWorldArraySize, count);
            commands.Dispatch(shader, kernel, TerrainUtility.GroupCount(count), 1, 1);
        }
    }

    private void BindCounters(CommandBuffer commands, ComputeShader shader, int kernel)
    {
        commands.SetComputeBuffer(shader, kernel, TerrainShaderID.BufferWithArgs, bufferWithArgs);
        commands.SetComputeBuffer(shader, kernel, TerrainShaderID.DetailOwnTilesCounters, ownTilesCounterBuffer);
        commands.SetComputeBuffer(shader, kernel, TerrainShaderID.DetailLodVisibleCounters, lodVisibleCounterBuffer);
    }

    private void SetCullingValues(PipelineContext context, CommandBuffer commands, DetailSetting.GpuSetting setting, int kernel)
    {
        var (shader, thinning, lod, size) = (setting.cullingShader!, setting.densityCulling, setting.detailLod, setting.sizeCulling);

        // The instances stay where they were made: the kernel sees the camera from there.
        var offset = terrainData.DetailOffset;
        var density = new Vector4(thinning.distance.min, thinning.distance.max, thinning.density.max, thinning.density.min);
        commands.SetComputeVector(shader, TerrainShaderID.CameraPos, new Vector4(context.camera.ViewPosition - offset, 0f));
        commands.SetComputeVector(shader, TerrainShaderID.DetailCulling, thinning.useDensityCulling ? density : NoDensityCulling);
        commands.SetComputeFloat(shader, TerrainShaderID.DetailMulDensity, thinning.mulDensity);
        commands.SetComputeVector(shader, TerrainShaderID.DetailLodParams, new Vector4(lod.cameraDistance.min, lod.cameraDistance.max, lod.useLod ? 1f : 0f, 0f));
        commands.SetComputeInt(shader, TerrainShaderID.DetailMaxLodCount, lodCount);
        commands.SetComputeVector(shader, TerrainShaderID.DetailBoundsExtents, new Vector4(boundsExtents, boundsMargin));

        var isSceneViewDebug = Terrains.IsSceneViewDebug(context);
        GPUCullingUtility.UseFrustumCulling(context, commands, shader, isSceneViewDebug, offset);
        GPUCullingUtility.UseHizCulling(context, commands, shader, kernel, isSceneViewDebug, offset);
        if (size.useSizeCulling)
            GPUCullingUtility.UseSizeCulling(context, commands, shader, isSceneViewDebug, size.screenSizeCulling, size.cullingNear, offset);
        else
            commands.SetComputeInt(shader, Culling.CullingShaderID.IsUseSizeCulling, 0);
    }
}
