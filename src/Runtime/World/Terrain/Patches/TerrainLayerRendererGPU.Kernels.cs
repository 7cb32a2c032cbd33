using System.Numerics;

namespace SrpEngine.Terrain;

// The dispatches of TerrainPatchCulling.compute.
public sealed partial class TerrainLayerRendererGPU
{
    private const int HeightmapGroupSize = 8;

    private void CreateHeightmapPass(PipelineContext context, ComputeShader shader)
    {
        if (isHeithmapCreated)
        {
            TerrainUtility.Destroy(ref heightsBuffer);
            return;
        }
        var kernel = shader.FindKernel("CSTerrainCreateHeightmap");
        var groups = Math.Max(heightmapRWTex!.Width / HeightmapGroupSize, 1);
        var commands = CommandBuffer.Get("CreateHeightmap(GPUDriven)");
        commands.SetComputeInt(shader, TerrainShaderID.HeightmapResoulution, heightmapRWTex.Width);
        commands.SetComputeBuffer(shader, kernel, TerrainShaderID.Heights, heightsBuffer);
        commands.SetComputeTexture(shader, kernel, TerrainShaderID.HeightmapTexture, heightmapRWTex);
        commands.Dispatch(shader, kernel, groups, groups, 1);
        context.Run(commands);
        isHeithmapCreated = true;
    }

    private void ClearPass(CommandBuffer commands, ComputeShader shader)
    {
        var kernel = shader.FindKernel("CSTerrainPatchClear");
        commands.SetComputeInt(shader, TerrainShaderID.PatchBatchCount, batchCount);
        commands.SetComputeBuffer(shader, kernel, TerrainShaderID.BufferWithArgs, bufferWithArgs);
        commands.Dispatch(shader, kernel, 1, 1, 1);
    }

    private void CullingPatchPass(PipelineContext context, CommandBuffer commands, ComputeShader shader)
    {
        var kernel = shader.FindKernel("CSTerrainPatchCulling");
        commands.SetComputeBuffer(shader, kernel, TerrainShaderID.PatchBakeInfoArray, patchBakeInfosBuffer);
        commands.SetComputeBuffer(shader, kernel, TerrainShaderID.BufferWithArgs, bufferWithArgs);
        commands.SetComputeTexture(shader, kernel, TerrainShaderID.PatchsLodLevelRWTex, patchLodLevelRWTex);
        commands.SetComputeTexture(shader, kernel, TerrainShaderID.PatchIdsRWTex, patchIdsRWTex);
        commands.SetComputeTexture(shader, kernel, TerrainShaderID.HeightmapTexture, heightmapRWTex);

        // A terrain that was never baked has one empty record.
        var isBaked = patchBakeInfosBuffer!.Count == patchCount && patchCount > 1;
        commands.SetComputeInt(shader, TerrainShaderID.PatchUseBakeInfo, context.terrainSetting.patch.useBakeInfoInMobile && isBaked ? 1 : 0);
        commands.SetComputeInt(shader, TerrainShaderID.PatchsPosOSArraySize, patchCount);
        commands.SetComputeVector(shader, TerrainShaderID.TerrainPos, new Vector4(terrainPos, 0f));
        commands.SetComputeVector(shader, TerrainShaderID.TerrainSize, new Vector4(terrainData.terrainSize, 0f));
        commands.SetComputeVector(shader, TerrainShaderID.PatchSize, new Vector4(terrainData.patchSize.X, terrainData.patchSize.Y, 0f, 0f));
        commands.SetComputeInt(shader, TerrainShaderID.HeightmapResoulution, heightmapRWTex!.Width);
        commands.SetComputeVectorArray(shader, TerrainShaderID.PatchLodSettingArray, meshLodSettings);
        commands.SetComputeInt(shader, TerrainShaderID.PatchMaxLodCount, meshLodCount);

        var isSceneViewDebug = Terrains.IsSceneViewDebug(context);
        var camera = isSceneViewDebug ? Cameras.mainCamera! : context.camera;
        GPUCullingUtility.UseFrustumCulling(context, commands, shader, isSceneViewDebug);
        GPUCullingUtility.UseHizCulling(context, commands, shader, kernel, isSceneViewDebug);
        commands.SetComputeVector(shader, TerrainShaderID.CameraPos, new Vector4(camera.ViewPosition, 0f));
        commands.Dispatch(shader, kernel, TerrainUtility.GroupCount(patchCount), 1, 1);
    }
}
