using SrpEngine;

/// <summary>The switches with which scripts trade the scene's detail for speed.</summary>
[ScriptType(HasNew = true)]
public sealed class SceneOptimizeMgr
{
    [OutlivesRestart] private static bool isEnableGPuInstancing = true;

    [ScriptMember]
    public static bool GetIsEnableGPUInstancing() => isEnableGPuInstancing && SystemInfos.IsSupportsInstancing();

    [ScriptMember]
    public static void SetIsEnableGPUInstancing(bool isEnabled) => isEnableGPuInstancing = isEnabled;

    [ScriptMember]
    public static void SyncLODLightMap()
    {
        var sceneName = Scenes.Active.IsValid ? Scenes.Active.Name : "";
        if (!sceneName.EndsWith("_Main", StringComparison.Ordinal))
            Log.Error($"场景名字请以_Main结尾, {sceneName}");
        var optimizer = GetSceneOptimizer();
        if (optimizer == null)
            Log.Error($"没有找到SceneOptimize，将引发严重性能问题, {sceneName}");
        else
            optimizer.SyncLODLightMap();
    }

    [ScriptMember]
    public static void SetCenterPoint(Transform? point) => GetSceneOptimizer().OrNull()?.SetCenterPoint(point);

    /// <summary>Has no effect; existing scripts still call it.</summary>
    [ScriptMember]
    public static void SetIsLowMaterial(bool isLow)
    {
    }

    /// <summary>Has no effect; existing scripts still call it.</summary>
    [ScriptMember]
    public static void SetMaterialQuality(int quality)
    {
    }

    /// <summary>Has no effect; existing scripts still call it.</summary>
    [ScriptMember]
    public static void UpdatePlanarReflectionShow(int quality)
    {
    }

    private static SceneOptimize? GetSceneOptimizer() => GameObject.Find(SceneOptimize.ModelsPath).OrNull()?.GetComponentInParent<SceneOptimize>();
}
