namespace SrpEngine.Modules;

/// <summary>
/// How render modules load assets without knowing where bundles come from. A load returns its session number, and its callback
/// gets the object, or null if it failed.
/// </summary>
[ScriptOpen]
public interface IAssetLoader
{
    int LoadObject(string bundleName, string assetName, string subAssetName, Type type, Action<EngineObject?> callback);

    int LoadObjectAsync(string bundleName, string assetName, string subAssetName, Type type, Action<EngineObject?> callback);

    /// <summary>Gives back one reference to a loaded object.</summary>
    void ReleaseObject(EngineObject obj);

    /// <summary>Cancels a load's callback; its object is released when it arrives.</summary>
    void StopLoad(int session);
}
