using SrpEngine.Analyze;
using SrpEngine.Modules;

namespace SrpEngine.Terrain;

/// <summary>The render module that draws the ground and what grows on it, for the main camera and edit-mode cameras.</summary>
public sealed partial class Terrains : SteppedModule<Terrains>
{
    private readonly HashSet<SRPTerrain> terrains = [];

    // A list, so that a terrain's ground has built its collider before its details cast rays at it.
    private readonly List<ITerrainDrawPass> drawPasses = [];
    private readonly HashSet<ITerrainCullingPass> cullingPasses = [];
    private bool isReplacingDetails;

    internal IReadOnlyList<ITerrainDrawPass> DrawPasses => drawPasses;

    internal int CullingPassCount => cullingPasses.Count;

    public void AddTerrain(SRPTerrain terrain) => terrains.Add(terrain);

    public void RemoveTerrain(SRPTerrain terrain) => terrains.Remove(terrain);

    public void AddDrawPass(ITerrainDrawPass pass)
    {
        if (!drawPasses.Contains(pass))
            drawPasses.Add(pass);
    }

    public void RemoveDrawPass(ITerrainDrawPass pass) => drawPasses.Remove(pass);

    public void AddCullingPass(ITerrainCullingPass pass) => cullingPasses.Add(pass);

    public void RemoveCullingPass(ITerrainCullingPass pass) => cullingPasses.Remove(pass);

    public override void Execute(ProcessStep processStep, PipelineContext pipelineContext)
    {
        if (!DrawsFor(pipelineContext))
            return;
        if (processStep == ProcessStep.CameraRenderBegin)
        {
            Prepare(pipelineContext);
        }
        else if (processStep == ProcessStep.CamerRenderEnd)
        {
            foreach (var pass in drawPasses)
                pass.Release(pipelineContext);
        }
    }

    public void PreDraw(PipelineContext pipelineContext)
    {
        if (!DrawsFor(pipelineContext))
            return;
        foreach (var pass in drawPasses)
            pass.PreDraw(pipelineContext);
    }

    public void Draw(PipelineContext pipelineContext)
    {
        if (!DrawsFor(pipelineContext))
            return;
        using (Profilings.Sample("TerrainCulling", ProfilingLevel.Level3))
        {
            foreach (var pass in cullingPasses)
                pass.Culling(pipelineContext);
        }
        using (Profilings.Sample("TerrainDetailRenderer", ProfilingLevel.Level3))
            DrawAll<TerrainDetailRenderer>(pipelineContext);
        using (Profilings.Sample("TerrainLayerRenderer", ProfilingLevel.Level3))
        {
            DrawAll<TerrainLayerRenderer>(pipelineContext);
            if (beginCollect)
                CollectTriangles();
        }

        var setting = pipelineContext.terrainSetting;
        if (setting.patch.usePreZPass || setting.detail.usePreZPass)
            RenderPipelineUtil.SetKeyword(pipelineContext, "OffAlphaTest(Off)", ShaderKeywordStrings.OffAlphaTest, false);
    }

    internal static bool DrawsFor(PipelineContext context) => context.isMainCamera || context.isEditModeCamera;

    /// <summary>Whether an edit-mode camera watches a running game, and so shows what is culled for the main camera.</summary>
    internal static bool IsSceneViewDebug(PipelineContext context) => context.isEditModeCamera && Application.IsPlaying && Cameras.mainCamera != null;

    /// <summary>Has every terrain create its renderers anew in its next frame.</summary>
    internal void RefreshTerrains()
    {
        foreach (var terrain in terrains)
            terrain.SetDirty(isRefreshNow: false);
    }

    /// <summary>Has the new renderers of details that are on the screen take over in this frame, so that no bare ground shows between.</summary>
    internal void ReplaceDetailsAtOnce() => isReplacingDetails = true;

    protected override void OnInitialize() => RendererProfilerMgr.Instance.Register(this);

    protected override void OnDispose()
    {
        foreach (var terrain in terrains)
            terrain.Dispose();
        terrains.Clear();
        (beginCollect, isCollectFinished, totalScreenTriangles) = (false, false, null);
        RendererProfilerMgr.Instance.UnRegister(this);
    }

    private void Prepare(PipelineContext context)
    {
        if (context.terrainSetting.isDirty)
        {
            context.terrainSetting.isDirty = false;
            foreach (var pass in drawPasses)
                pass.SetDirty();
        }
        foreach (var terrain in terrains)
            terrain.MoveDetails();
        // Gathering the instances of a new kind takes some 10 ms, so those of a map that opens appear one after the other.
        var hasGathered = false;
        foreach (var pass in drawPasses)
        {
            var detail = pass as TerrainDetailRenderer;
            var isNew = detail is { HasInstances: false };
            if (isNew && hasGathered && !isReplacingDetails)
                continue;
            pass.Prepare(context);
            hasGathered |= isNew && detail!.HasInstances;
        }
        if (!isReplacingDetails)
            return;
        isReplacingDetails = false;
        foreach (var pass in cullingPasses)
            (pass as TerrainDetailCullings)?.CullNow(context);
    }

    private void DrawAll<T>(PipelineContext context) where T : ITerrainDrawPass
    {
        foreach (var pass in drawPasses)
        {
            if (pass is T)
                pass.Draw(context);
        }
    }
}
