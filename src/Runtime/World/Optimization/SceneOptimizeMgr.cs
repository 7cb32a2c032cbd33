using SrpEngine;

/// <summary>The switches with which scripts trade the scene's detail for speed.</summary>
[ScriptType(HasNew = true)]
public sealed partial class SceneOptimizeMgr
{
    private static readonly PerGame<bool> isEnableGPuInstancing = new(static () => true);

    [ScriptMember]
    public static bool GetIsEnableGPUInstancing() => isEnableGPuInstancing.Value && SystemInfos.IsSupportsInstancing();

    [ScriptMember]
    public static void SetIsEnableGPUInstancing(bool isEnabled) => isEnableGPuInstancing.Value = isEnabled;
}
