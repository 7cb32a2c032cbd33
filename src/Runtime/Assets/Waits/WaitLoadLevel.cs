namespace Brennik;

/// <summary>Waits for a scene.</summary>
[ScriptOpen]
public abstract class WaitLoadLevel : WaitLoadAsset
{
    /// <summary>From 0 to 1; stays at 0 until the scene's bundle is there.</summary>
    public abstract float Progress { get; }

    /// <summary>Whether another scene has taken the place of all before this one was there.</summary>
    internal abstract bool IsReplaced { get; }

    /// <summary>Gives back the reference that the load has taken on its bundle.</summary>
    internal abstract void ReleaseBundle();
}
