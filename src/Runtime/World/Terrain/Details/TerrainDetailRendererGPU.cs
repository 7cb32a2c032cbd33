using System.Numerics;

namespace SrpEngine.Terrain;

/// <summary>Keeps all instances on the GPU, culls them in a compute kernel and draws each LOD indirectly.</summary>
public sealed partial class TerrainDetailRendererGPU(TerrainDetailObj detailObject, SRPTerrainData terrainData)
    : InstancedDetailRenderer(detailObject, terrainData)
{
    private const int FloatsPerMatrix = 16;

    private RenderTexture? objToWorldRWTex;

    /// <summary>The visible instances: room for all instances in each LOD.</summary>
    private RenderTexture? objToWorldIndicesRWTex;
    private GraphicsBuffer? objToWorldBuffer;
    private GraphicsBuffer? bufferWithArgs;
    private GraphicsBuffer? ownTilesBuffer;
    private GraphicsBuffer? ownTilesPositionBuffer;
    private GraphicsBuffer? ownTilesCounterBuffer;

    /// <summary>For the kernels of a game, which may count the visible instances of each LOD in it.</summary>
    private GraphicsBuffer? lodVisibleCounterBuffer;
    private int instanceCount;
    private int lodCount;
    private bool isPacked;

    /// <summary>The visible instances of each LOD. Waits for the GPU.</summary>
    internal int[] ReadLodSizes()
    {
        var arguments = new IndirectDrawArguments[lodCount];
        bufferWithArgs!.GetData<IndirectDrawArguments>(arguments);
        return Array.ConvertAll(arguments, static lod => (int)lod.InstanceCount);
    }

    public override void Prepare(PipelineContext pipelineContext)
    {
        isPrepared = IsDraw(pipelineContext);
        if (!isPrepared)
            return;
        var setting = pipelineContext.terrainSetting.detail.gpuSetting;
        TryUpdateBuffer(setting);

        var commands = CommandBuffer.Get("TerrainDetailCulling(GPUDriven)");
        PackingPass(commands, setting.cullingShader!);
        ClearPass(commands, setting.cullingShader!);
        CullingPass(pipelineContext, commands, setting);
        pipelineContext.Run(commands);
    }

    public override void PreDraw(PipelineContext pipelineContext)
    {
        if (isPrepared && material != null && HasPrePass(pipelineContext))
            DrawDepth(pipelineContext, "TerrainDetailDraw(GPUDriven+PreZ)");
    }

    public override void Draw(PipelineContext pipelineContext)
    {
        if (isPrepared && material != null)
            DrawColor(pipelineContext, "TerrainDetailDraw(GPUDriven)");
    }

    public override void Dispose()
    {
        isPrepared = false;
        ClearCpBuffers();
    }

    protected override void DrawBatches(PipelineContext context, CommandBuffer commands, int[] passes, PropertyBlock? block)
    {
        commands.SetGlobalTexture(TerrainShaderID.ObjectToWorldRWTex, objToWorldRWTex);
        commands.SetGlobalTexture(TerrainShaderID.ObjectToWorldIndicesRWTex, objToWorldIndicesRWTex);
        commands.SetGlobalVector(TerrainShaderID.DetailOffset, new Vector4(terrainData.DetailOffset, 0f));
        for (var lod = 0; lod < lodCount; lod++)
        {
            commands.SetGlobalInt(TerrainShaderID.ObjectToWorldIndexOffset, instanceCount * lod);
            commands.DrawIndirect(lodMeshs[lod], 0, material!, passes[lod], bufferWithArgs!, lod * IndirectDrawArguments.ByteCount, block);
        }
    }

    private void TryUpdateBuffer(DetailSetting.GpuSetting setting)
    {
        if (!isDirty)
            return;
        (isDirty, isPacked) = (false, false);
        ClearCpBuffers();
        GatherDetailInfo(isGPUDriven: true, setting.densityCulling.tileSize);
        GatherLodInfo(setting.detailLod);

        instanceCount = objToWorldMatrixs.Length;
        objToWorldBuffer = GraphicsBuffer.From<Matrix4>(objToWorldMatrixs);
        objToWorldMatrixs = [];

        // Half floats would snap positions beyond 512 m to half metres.
        objToWorldRWTex = RenderTextures.GetRWTexture(instanceCount * FloatsPerMatrix, "TerrainDetail_ObjToWorldMatrixs", RenderTextureFormat.RFloat);
        objToWorldIndicesRWTex = RenderTextures.GetRWTexture(instanceCount * lodCount, "TerrainDetail_ObjToWorldIndices", RenderTextureFormat.RFloat);
        bufferWithArgs = GraphicsBuffer.From<IndirectDrawArguments>([.. lodMeshs.Take(lodCount).Select(static lodMesh => IndirectDrawArguments.For(lodMesh))]);
        ownTilesBuffer = GraphicsBuffer.From<int>(ownTilesBornIndices);
        ownTilesPositionBuffer = GraphicsBuffer.From<Vector4>(ownTilesPositions);
        ownTilesCounterBuffer = GraphicsBuffer.From<int>(ownTilesCounters);
        lodVisibleCounterBuffer = new GraphicsBuffer(lodCount, sizeof(uint));
    }

    private void GatherLodInfo(DetailSetting.DetailLod detailLod)
    {
        for (var lod = 0; lod < LodLevels; lod++)
        {
            var hasOwnMesh = lod == 0 || (detailLod.useLod && GetLodMesh(lod) != null);
            SetUpLod(lod, useMeshLod: hasOwnMesh, useShaderLod: hasOwnMesh);
            if (hasOwnMesh)
                lodCount = lod + 1;
        }
    }

    private void ClearCpBuffers()
    {
        TerrainUtility.Destroy(ref objToWorldBuffer);
        TerrainUtility.Destroy(ref bufferWithArgs);
        TerrainUtility.Destroy(ref ownTilesBuffer);
        TerrainUtility.Destroy(ref ownTilesPositionBuffer);
        TerrainUtility.Destroy(ref ownTilesCounterBuffer);
        TerrainUtility.Destroy(ref lodVisibleCounterBuffer);
        RenderTexture.ReleaseTemporary(ref objToWorldRWTex);
        RenderTexture.ReleaseTemporary(ref objToWorldIndicesRWTex);
    }
}
