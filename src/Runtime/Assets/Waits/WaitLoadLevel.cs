namespace Brennik;

/// <summary>Waits for a scene.</summary>
[ScriptType("Brennik.WaitLoadLevel")]
public abstract class WaitLoadLevel : WaitLoadAsset
{
    /// <summary>From 0 to 1; stays at 0 until the scene's bundle is there.</summary>
    [ScriptMember] public abstract float Progress { get; }
}
