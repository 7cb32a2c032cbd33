using SrpEngine.Modules;

namespace SrpEngine.LOD;

/// <summary>Runs the LOD cullers of all loaded scenes before the main camera draws. Nothing runs without an asset loader.</summary>
public sealed class LODs : SteppedModule<LODs>
{
    private readonly List<SRPSceneLOD> sceneLods = [];
    private readonly List<ILODCulling> lodcullings = [];

    /// <summary>The loader of the LOD meshes.</summary>
    public IAssetLoader? AssetLoader { get; private set; }

    /// <summary>Takes the loader in force; a bundle loader gets the pipeline's load settings.</summary>
    public void SetAssetLoader(IAssetLoader? loader)
    {
        AssetLoader = loader;
        if (loader is AssetABDelegateLoader bundleLoader)
        {
            var setting = SRPEngine.GetPipelineAsset().OrNull()?.lodSetting.loadSetting ?? new LodSetting.LoadSetting();
            bundleLoader.loadSetting = new AssetABDelegateLoader.LoadSetting
            {
                loadAssetPerFrame = setting.loadMeshPerFrame,
                asyncLoadThreadCount = setting.asyncLoadThreadCount,
                cacheTime = setting.cacheTime,
            };
        }
        foreach (var sceneLod in sceneLods.ToArray())
            sceneLod.SetAssetLoader(loader);
    }

    public void AddSRPLod(SRPSceneLOD sceneLod)
    {
        sceneLods.Remove(sceneLod);
        sceneLods.Add(sceneLod);
        sceneLod.SetAssetLoader(AssetLoader);
    }

    public void RemoveSRPLod(SRPSceneLOD sceneLod) => sceneLods.Remove(sceneLod);

    /// <summary>Appends a culler, or moves it to the end.</summary>
    public void AddLodCulling(ILODCulling lodCulling)
    {
        lodcullings.Remove(lodCulling);
        lodcullings.Add(lodCulling);
    }

    public void RemoveLodCulling(ILODCulling lodCulling) => lodcullings.Remove(lodCulling);

    public override void Execute(ProcessStep processStep, PipelineContext pipelineContext)
    {
        if (processStep != ProcessStep.CameraRenderBegin || AssetLoader is null || !(pipelineContext.isMainCamera || pipelineContext.isEditModeCamera))
            return;
        var setting = pipelineContext.lodSetting;
        var isDirty = setting.isDirty;
        setting.isDirty = false;
        foreach (var sceneLod in sceneLods)
        {
            if (sceneLod.IsUseGpuDrivenInSetting() != setting.useGPUDriven || sceneLod.IsOffInSetting() != setting.analyze.off)
                sceneLod.SetDirty(isRefreshNow: true);
        }

        // Parking an object runs its callbacks, which may add and remove cullers.
        for (var i = 0; i < lodcullings.Count; i++)
        {
            var culling = lodcullings[i];
            if (isDirty)
                culling.SetDirty();
            using (Profilings.Sample(culling.GetName(), ProfilingLevel.Level2))
                culling.Culling(pipelineContext);
        }
    }

    /// <summary>The meshes go back now, since their loader won't outlive the module.</summary>
    protected override void OnDispose()
    {
        SetAssetLoader(null);
        sceneLods.Clear();
        lodcullings.Clear();
    }
}
