using System.Runtime.InteropServices;

namespace SrpEngine.Terrain;

/// <summary>
/// Culls a layer's patches and chooses their LODs in a compute kernel, and draws them indirectly: one batch for each mesh LOD with
/// the full shader, then one for each with the cheaper one.
/// </summary>
public sealed partial class TerrainLayerRendererGPU(TerrainLayer terrainLayer, SRPTerrainData terrainData) : TerrainLayerRenderer(terrainLayer, terrainData)
{
    private GraphicsBuffer? heightsBuffer;
    private GraphicsBuffer? patchBakeInfosBuffer;
    private RenderTexture? heightmapRWTex;
    private RenderTexture? patchLodLevelRWTex;

    /// <summary>The visible patches: room for all patches in each batch.</summary>
    private RenderTexture? patchIdsRWTex;
    private GraphicsBuffer? bufferWithArgs;
    private int patchCount;
    private int depthShaderPass = -1;
    private bool isHeithmapCreated;

    private int batchCount => meshLodCount * shaderPass.Length;

    public override void PreDraw(PipelineContext pipelineContext)
    {
        if (!isPrepared || terrainLayer.layerObject == null || !HasPrePass(pipelineContext))
            return;
        UpdateLayerProperty();
        var commands = CommandBuffer.Get("TerrainLayer(GPUDriven+PreZ)");
        DrawBatches(commands, isDepth: true);
        pipelineContext.Run(commands);
    }

    public override void Draw(PipelineContext pipelineContext)
    {
        if (!isPrepared || terrainLayer.layerObject == null)
            return;
        UpdateMaterialProperty(pipelineContext, isSampleLightProbe: true, HasPrePass(pipelineContext), isCpuTerrain: false);
        DrawForwardPass(pipelineContext);
    }

    public override void Dispose()
    {
        base.Dispose();
        ClearCpBuffers();
    }

    /// <summary>The visible patches of each batch. It stalls until the GPU is idle.</summary>
    internal int[] ReadBatchSizes()
    {
        var arguments = new IndirectDrawArguments[batchCount];
        bufferWithArgs!.GetData<IndirectDrawArguments>(arguments);
        return Array.ConvertAll(arguments, static batch => (int)batch.InstanceCount);
    }

    protected override void OnPrepare(PipelineContext context)
    {
        TryUpdateBuffer(context);
        var shader = context.terrainSetting.patch.cullingShader!;
        CreateHeightmapPass(context, shader);
        var commands = CommandBuffer.Get("TerrainLayer(GPUDriven)");
        ClearPass(commands, shader);
        CullingPatchPass(context, commands, shader);
        context.Run(commands);
        depthShaderPass = material!.FindPass(ShaderPassName.DepthOnly);
    }

    private bool HasPrePass(PipelineContext context) => depthShaderPass >= 0 && context.terrainSetting.patch.usePreZPass;

    private void TryUpdateBuffer(PipelineContext context)
    {
        if (!isDirty)
            return;
        isHeithmapCreated = false;
        ClearCpBuffers();
        UpdatePatchBuffer(context);
        UpdateIndirectDrawArgsBuffer();
    }

    private void UpdatePatchBuffer(PipelineContext context)
    {
        patchCount = terrainData.PatchCounts.X * terrainData.PatchCounts.Y;
        UpdateMeshLod(context);
        heightsBuffer = GraphicsBuffer.From<float>(terrainData.heightmap.GetHeights());
        var resolution = terrainData.heightmap.heightmapResolution;
        heightmapRWTex = RenderTextures.GetRWTexture(resolution, resolution, "TerrainLayer_Heightmap", RenderTextureFormat.RFloat);
        patchLodLevelRWTex = RenderTextures.GetRWTexture(patchCount, "TerrainLayer_PatchLodLevel", RenderTextureFormat.RHalf);

        // Half floats hold integers only up to 2048.
        patchIdsRWTex = RenderTextures.GetRWTexture(batchCount * patchCount, "TerrainLayer_PatchIds", RenderTextureFormat.RFloat);
        patchBakeInfosBuffer = GraphicsBuffer.From<SRPTerrainData.PatchBakeInfo>(CollectionsMarshal.AsSpan(terrainData.patchBakeInfos));
    }

    private void UpdateIndirectDrawArgsBuffer()
    {
        var bufferWithArgsData = new IndirectDrawArguments[batchCount];
        for (var batch = 0; batch < batchCount; batch++)
            bufferWithArgsData[batch] = IndirectDrawArguments.For(patchLodMeshs[batch % meshLodCount]);
        bufferWithArgs = GraphicsBuffer.From<IndirectDrawArguments>(bufferWithArgsData);
    }

    private void ClearCpBuffers()
    {
        TerrainUtility.Destroy(ref heightsBuffer);
        TerrainUtility.Destroy(ref patchBakeInfosBuffer);
        TerrainUtility.Destroy(ref bufferWithArgs);
        RenderTexture.ReleaseTemporary(ref heightmapRWTex);
        RenderTexture.ReleaseTemporary(ref patchLodLevelRWTex);
        RenderTexture.ReleaseTemporary(ref patchIdsRWTex);
    }

    private void DrawForwardPass(PipelineContext context)
    {
        var commands = CommandBuffer.Get("TerrainLayer(GPUDriven)");
        commands.SetKeyword(ShaderKeywordStrings.OffAlphaTest, HasPrePass(context));
        DrawBatches(commands, isDepth: false);
        context.Run(commands);
    }

    private void DrawBatches(CommandBuffer commands, bool isDepth)
    {
        SetTerrainGlobals(commands, Application.IsPlaying ? heightmapRWTex : terrainData.heightmap.GetHeightmap());
        commands.SetGlobalTexture(TerrainShaderID.PatchsLodLevelRWTex, patchLodLevelRWTex);
        commands.SetGlobalTexture(TerrainShaderID.PatchIdsRWTex, patchIdsRWTex);
        for (var batch = 0; batch < batchCount; batch++)
        {
            var (shaderLod, meshLod) = Math.DivRem(batch, meshLodCount);
            commands.SetGlobalInt(TerrainShaderID.PatchIdOffset, batch * patchCount);
            commands.DrawIndirect(patchLodMeshs[meshLod], 0, material!, isDepth ? depthShaderPass : shaderPass[shaderLod],
                bufferWithArgs!, batch * IndirectDrawArguments.ByteCount, isDepth ? null : propertyBlock);
        }
    }
}
