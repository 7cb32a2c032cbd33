using SrpEngine.Modules;

namespace SrpEngine.LOD;

/// <summary>Gives a scene's static meshes their levels of detail, through a CPU or GPU culler as the settings say.</summary>
[ScriptOpen]
public sealed class SRPSceneLOD : Behaviour
{
    /// <summary>Where the baked paths start; this object if null.</summary>
    public GameObject? lodCullingRoot;
    public SceneLODsData? lodData;
    public SRPSceneData? srpSceneData;

    /// <summary>Estimates screen sizes from distance, instead of projecting the bounds. Only the CPU culler has the choice.</summary>
    public bool useEvalute = true;

    private readonly SceneLodMeshPool meshPool = new();
    private readonly List<int> lightMapIndexOffsetMap = [];
    private readonly List<Engine.Lightmap> lodLightmaps = [];
    private SceneLODsData? actLodData;
    private bool isDirty;
    private bool isGpuDrivenInSetting;
    private bool isOffInSetting;

    /// <summary>The current culler; null without data and while LOD is off.</summary>
    internal SceneLodCulling? sceneLodCulling { get; private set; }

    /// <summary>Meshes of an earlier loader are taken off the renderers and given back to it.</summary>
    public void SetAssetLoader(IAssetLoader? assetLoader)
    {
        if (meshPool.assetLoader is not null && meshPool.assetLoader != assetLoader)
        {
            SetDirty(isRefreshNow: true);
            meshPool.Disopse();
        }
        meshPool.SetAssetLoder(assetLoader);
    }

    public void SetDirty(bool isRefreshNow)
    {
        isDirty = true;
        if (isRefreshNow)
            TryRefresh();
    }

    public GameObject GetLodCullingRoot() => lodCullingRoot.OrNull() ?? GameObject;

    public bool IsUseGpuDrivenInSetting() => isGpuDrivenInSetting;

    public bool IsOffInSetting() => isOffInSetting;

    /// <summary>Replaces the culler if the component is dirty.</summary>
    public void TryRefresh()
    {
        if (!isDirty)
            return;
        isDirty = false;
        ReleaseCuller();
        if (!IsActiveAndEnabled)
            return;

        // The pool's keys mean other meshes in other data.
        if (!ReferenceEquals(actLodData, lodData))
            meshPool.Disopse();
        actLodData = lodData;
        var setting = SRPEngine.GetPipelineAsset().OrNull()?.lodSetting;
        isOffInSetting = setting == null || setting.analyze.off;
        isGpuDrivenInSetting = setting != null && setting.useGPUDriven;
        if (actLodData == null || setting == null)
            return;
        if (isOffInSetting)
        {
            // Before scripts change the scene, in case LOD is switched on later. Whether the data fits matters only then.
            SceneLodCulling.FindSources(GetLodCullingRoot(), srpSceneData, actLodData, isSilent: true);
            return;
        }

        sceneLodCulling = isGpuDrivenInSetting && SystemInfos.IsSupportsAsyncGPUReadback()
            ? new SceneLODCullingGPU(GetLodCullingRoot(), srpSceneData, actLodData, meshPool)
            : new SceneLODCullingCPU(GetLodCullingRoot(), srpSceneData, actLodData, meshPool);
        sceneLodCulling.useEvalute = useEvalute;
        sceneLodCulling.SetLightMapIndexOffsetMap(lightMapIndexOffsetMap);
        LODs.Instance.AddLodCulling(sceneLodCulling);
    }

    /// <summary>Appends the lightmaps of the reduced levels to the lightmap table.</summary>
    public void UpdateLodLightMaps()
    {
        RemoveLodLightMaps();
        if (lodData == null)
            return;
        foreach (var level in lodData.lightMapTextures)
        {
            Engine.Lightmap[] lightmaps = [.. level.lightmapColors.Where(color => color != null).Select(color => new Engine.Lightmap { Color = color })];
            lightMapIndexOffsetMap.Add(LightmapTable.Append(lightmaps));
            lodLightmaps.AddRange(lightmaps);
        }
    }

    protected override void OnCloned(Component original) =>
        SceneLodCulling.CopySources(((SRPSceneLOD)original).GetLodCullingRoot(), GetLodCullingRoot());

    protected override void OnEnable()
    {
        LODs.Instance.AddSRPLod(this);
        SetDirty(isRefreshNow: true);
    }

    protected override void OnStart() => UpdateLodLightMaps();

    protected override void OnFrame()
    {
        if (!ReferenceEquals(lodData, actLodData))
        {
            isDirty = true;
            UpdateLodLightMaps();
        }
        TryRefresh();
        sceneLodCulling?.useEvalute = useEvalute;
    }

    protected override void OnDisable()
    {
        LODs.Instance.RemoveSRPLod(this);
        SetDirty(isRefreshNow: true);
    }

    protected override void OnDestroy()
    {
        RemoveLodLightMaps();
        meshPool.Disopse();
    }

    private void ReleaseCuller()
    {
        if (sceneLodCulling is null)
            return;
        LODs.Instance.RemoveLodCulling(sceneLodCulling);
        sceneLodCulling.Dispose();
        sceneLodCulling = null;
    }

    private void RemoveLodLightMaps()
    {
        if (lodLightmaps.Count > 0)
            LightmapTable.Remove([.. lodLightmaps]);
        lodLightmaps.Clear();
        lightMapIndexOffsetMap.Clear();
    }
}
