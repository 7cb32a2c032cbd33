using SrpEngine;

namespace Brennik;

/// <summary>The asset that lists a game's quality levels, the highest first. Loading it puts it in use and applies the current level.</summary>
[ScriptType(HasNew = true)]
public sealed partial class QualityConfig : DataAsset
{
    /// <summary>Keeps the GPU-driven terrain paths off at every level.</summary>
    public bool isLimitGPUTerrain;
    public QualityLevel[] levels = [];

    [Saved] private bool _useShadow = true;
    [Saved] private bool _useScreenShadow = true;

    /// <summary>Whether each pipeline asset had shadows before the switches above changed it. Levels may share an asset.</summary>
    private readonly Dictionary<QelRenderPipelineAsset, bool> _supportShadow = [];

    [ScriptMember] public int GetLevelCount() => levels.Length;

    [ScriptMember] public QualityLevel GetLevel(int index) => levels[index];

    [ScriptMember] public QualityLevel? GetLevel(string name) => Array.Find(levels, level => level.Name == name);

    [ScriptMember]
    public void EnableShadow(bool enable)
    {
        if (_useShadow == enable)
            return;
        _useShadow = enable;
        RefreshShadows();
    }

    [ScriptMember]
    public void EnableScreenShadow(bool enable)
    {
        if (_useScreenShadow == enable)
            return;
        _useScreenShadow = enable;
        RefreshShadows();
    }

    /// <summary>Changes to the next lower level, and from the lowest to the highest.</summary>
    public void CycleLevel() => QualityLevel = (QualityLevel + 1) % Math.Max(levels.Length, 1);

    public void SetGPUTerrain(bool useGpu)
    {
        isLimitGPUTerrain = !useGpu;
        var pipeline = SRPEngine.GetPipelineAsset();
        if (pipeline != null)
            pipeline.terrainSetting.patch.useGPUDriven = pipeline.terrainSetting.detail.useGPUDriven = useGpu;
    }

    protected override void OnEnable()
    {
        if (!Application.IsPlaying)
            return;
        Instance = this;
        ApplyLevel();
    }

    protected override void OnDisable()
    {
        // The pipeline assets may outlive this one, and its successor would take a switched-off shadow for an unsupported one.
        foreach (var (pipeline, isSupported) in _supportShadow)
            pipeline.shadow.isSupportShadow = isSupported;
        if (ReferenceEquals(Instance, this))
            Instance = null;
    }

    private void ApplyLevel()
    {
        if ((uint)QualityLevel < levels.Length)
            levels[QualityLevel].Active();
        RefreshShadows();
        if (isLimitGPUTerrain)
            SetGPUTerrain(false);
    }

    private void RefreshShadows()
    {
        var pipeline = SRPEngine.GetPipelineAsset();
        if (pipeline == null)
            return;
        var shadow = pipeline.shadow;
        _supportShadow.TryAdd(pipeline, shadow.isSupportShadow);
        shadow.isSupportShadow = _useShadow && _supportShadow[pipeline];
        shadow.useScreenShadow = _useScreenShadow && shadow.isSupportShadow;
    }
}
