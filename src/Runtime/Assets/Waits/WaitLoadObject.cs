namespace Brennik;

/// <summary>Waits for an asset. That the bundle has no such asset is no error: then the object is none.</summary>
[ScriptOpen]
public abstract class WaitLoadObject : WaitLoadAsset
{
    /// <summary>The asset once it is loaded.</summary>
    public abstract EngineObject? GetObject();

    /// <summary>The asset if it is of this type.</summary>
    public T? GetObject<T>() where T : EngineObject => GetObject() as T;
}
