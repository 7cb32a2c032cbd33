using System.Numerics;
using SrpEngine;

/// <summary>A map's render set-up, on its root object "Main": height fog, light probe weights and the post-processing profile.</summary>
public sealed partial class SceneOptimize : Behaviour
{
    internal const string RootName = "Main";
    internal const string ModelsPath = "Main/Models";
    internal const string WatersPath = "Main/Waters";

    private const int FogPass = 1;

    private static readonly int SampleShId = Shader.Id("_SampleSH");

    private readonly OverrideSet overrides = new();
    private HightFog? hightFog;
    private bool isSyncLightMap;
    private bool isNeedSetVolumeProfile = true;

    public VolumeProfile? volumeProfile;
    public Material? hightFogMaterial;

    /// <summary>The weight of light probes on surfaces without a lightmap.</summary>
    public float sampleOne = 1f;

    /// <summary>The weight of light probes on top of lightmaps.</summary>
    public float sampleSH;

    /// <summary>What the scripts last named as the centre of interest.</summary>
    public Transform? centerPoint { get; private set; }

    public SceneOptimizeHelper sceneHelper { get; } = new();

    public void SetCenterPoint(Transform? point) => centerPoint = point;

    public void TryAddHightFog()
    {
        if (hightFog is null && hightFogMaterial != null)
        {
            // By kind of camera, since a map may be loaded before the main camera exists.
            hightFog = new HightFog(hightFogMaterial, FogPass);
            Features.Instance.AddFeature(hightFog, CameraTagFlag.MainCamera, SrpEngine.PassEvent.AfterRenderingTransparents, isExecuteInEditMode: true);
        }
        overrides.SetGlobalVector(SampleShId, new Vector4(sampleSH, 1f - sampleOne, 0f, 0f));
    }

    public void TryRemoveHightFog()
    {
        if (hightFog is not null)
            Features.Instance.RemoveFeature(hightFog);
        hightFog = null;
    }

    /// <summary>Gives the main camera the map's profile, once.</summary>
    public void TrySetVolumeProfile()
    {
        if (!isNeedSetVolumeProfile || Camera.Main == null)
            return;
        var host = Camera.Main.GameObject;
        host.GetOrAddComponent<Volume>().SharedProfile = volumeProfile;
        isNeedSetVolumeProfile = false;
        host.GetComponent<PostEffectHelper>().OrNull()?.CheckDistortion();
    }

    /// <summary>Lets the lower levels of every LOD group use the lightmap region of its first level, once.</summary>
    public void SyncLODLightMap()
    {
        if (isSyncLightMap)
            return;
        var models = GameObject.Find(ModelsPath);
        if (models == null)
        {
            Log.Error("没有找到Main/Models标记，将影响LOD光照贴图");
            return;
        }
        isSyncLightMap = true;
        foreach (var group in models.GetComponentsInChildren<LodGroup>())
        {
            if (!TrySyncLevels(group.Levels))
                Log.Error($"{group.Name}结点上的LOD组件异常");
        }
    }

    protected override void OnCreate()
    {
        if (Name == RootName)
            TryAddHightFog();
        else
            Log.Error($"请将SceneOptimize脚本挂在Main节点上，当前节点名称：{Name}");
    }

    protected override void OnFrame() => TrySetVolumeProfile();

    protected override void OnDestroy()
    {
        TryRemoveHightFog();
        overrides.Clear();
    }

    private static bool TrySyncLevels(LodLevel[] levels)
    {
        var source = levels.Length < 2 ? null : levels[0].Renderers.FirstOrDefault();
        if (source == null)
            return false;
        var isComplete = true;
        foreach (var level in levels.AsSpan(1))
        {
            var renderer = level.Renderers.FirstOrDefault();
            if (renderer == null)
                isComplete = false;
            else
                (renderer.LightmapIndex, renderer.LightmapScaleOffset) = (source.LightmapIndex, source.LightmapScaleOffset);
        }
        return isComplete;
    }
}
