using System.Numerics;

namespace SrpEngine.Terrain;

/// <summary>Draws the instances that the terrain's culling job has found visible, in instanced batches. They lag the camera by a job.</summary>
public sealed partial class TerrainDetailRendererCPU(TerrainDetailObj detailObject, SRPTerrainData terrainData)
    : InstancedDetailRenderer(detailObject, terrainData)
{
    private int cullingGroupIndex = -1;
    private bool hasDiposed;
    private bool hasPrintError;
    private bool beginCollect;
    private int tileCount;
    private int[]? screentriangles;

    /// <summary>A running game keeps its matrices; only a refresh of the terrain rebuilds them.</summary>
    public override void SetDirty() => isDirty |= !Application.IsPlaying;

    public override void Prepare(PipelineContext pipelineContext)
    {
        isPrepared = !hasDiposed && IsDraw(pipelineContext);
        if (!isPrepared || !isDirty)
            return;
        GatherInfos(pipelineContext.terrainSetting.detail.cpuSetting);
        var cullings = terrainData.terrainDetailCullings;
        cullings.RemoveDetailCulling(cullingGroupIndex);
        cullingGroupIndex = cullings.AddDetailCulling(detailObject.PositionsWS, boundsExtents, this, boundsMargin);
        isDirty = false;
    }

    public override void PreDraw(PipelineContext pipelineContext)
    {
        if (isPrepared && drawBatchCount > 0 && material != null && HasPrePass(pipelineContext))
            DrawDepth(pipelineContext, "TerrainDetailDraw(CPUDriven+PreZ)");
    }

    public override void Draw(PipelineContext pipelineContext)
    {
        if (!isPrepared || drawBatchCount == 0)
            return;
        if (material == null)
        {
            if (!hasPrintError)
                Log.Error("[TerrainDetailRendererCPU] material is null???");
            hasPrintError = true;
            return;
        }
        DrawColor(pipelineContext, "TerrainDetail(CPUDriven)");
        if (beginCollect)
            CollectTriangles(Cameras.GetCpuVpMatrix(pipelineContext));
    }

    public override void Dispose()
    {
        (hasDiposed, isPrepared) = (true, false);
        terrainData.terrainDetailCullings.RemoveDetailCulling(cullingGroupIndex);
        cullingGroupIndex = -1;
    }

    public override void BeginCollect(int tileCount) => (this.tileCount, beginCollect, screentriangles) = (tileCount, tileCount > 0, null);

    public override int[]? GetScreenTriangles() => screentriangles;

    protected override void DrawBatches(PipelineContext context, CommandBuffer commands, int[] passes, PropertyBlock? block)
    {
        for (var i = 0; i < drawBatchCount; i++)
        {
            var batch = batchItems[i];
            commands.DrawInstanced(lodMeshs[batch.meshLod], 0, material!, passes[batch.shaderLod], batch.MatricesAt(terrainData.DetailOffset), block);

            // The buffer copies the matrices; executing it now reads that copy while it is still in the cache.
            context.context.Execute(commands);
            commands.Clear();
        }
    }

    private void GatherInfos(DetailSetting.CpuSetting setting)
    {
        GatherDetailInfo(isGPUDriven: false, setting.densityCulling.tileSize);
        for (var lod = 0; lod < LodLevels; lod++)
            SetUpLod(lod, setting.meshLod.useMeshLod, setting.shaderLod.useShaderLod);
    }

    /// <summary>Counts each instance's triangles in the tile of its pivot.</summary>
    private void CollectTriangles(in Matrix4 viewProjection)
    {
        beginCollect = false;
        screentriangles = new int[tileCount * tileCount];
        foreach (var batch in batchItems.Take(drawBatchCount))
        {
            var triangles = lodMeshs[batch.meshLod].GetSubMesh(0).IndexCount / 3;
            foreach (ref readonly var matrix in batch.matrices.AsSpan(0, batch.count))
                screentriangles[GetScreenIndex(matrix, viewProjection)] += triangles;
        }
    }

    private int GetScreenIndex(in Matrix4 objToWorld, in Matrix4 vp)
    {
        var tile = (vp.Project(objToWorld.Column(3).Xyz()) + Vector3.One) * (tileCount * 0.5f);
        return Math.Clamp(Maths.ToInt(tile.X), 0, tileCount - 1) + Math.Clamp(Maths.ToInt(tile.Y), 0, tileCount - 1) * tileCount;
    }
}
