namespace Brennik;

/// <summary>Waits for an asset. A missing asset is not an error: the object is then null.</summary>
[ScriptOpen]
public abstract class WaitLoadObject : WaitLoadAsset
{
    /// <summary>The asset once it is loaded.</summary>
    public abstract EngineObject? GetObject();

    /// <summary>The asset if it is of this type.</summary>
    public T? GetObject<T>() where T : EngineObject => GetObject() as T;

    /// <summary>Releases the bundle reference that this load took, if it took one.</summary>
    internal virtual void ReleaseBundle()
    {
    }
}
