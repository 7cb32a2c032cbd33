using SrpEngine;

/// <summary>The switches with which scripts trade the scene's detail for speed.</summary>
[ScriptType(HasNew = true)]
public sealed partial class SceneOptimizeMgr
{
    private static bool isEnableGPuInstancing = true;

    [ScriptMember]
    public static bool GetIsEnableGPUInstancing() => isEnableGPuInstancing && SystemInfos.IsSupportsInstancing();

    [ScriptMember]
    public static void SetIsEnableGPUInstancing(bool isEnabled) => isEnableGPuInstancing = isEnabled;

    public static void OnGameStop() => isEnableGPuInstancing = true;
}
