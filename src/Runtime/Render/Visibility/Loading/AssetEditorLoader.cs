namespace SrpEngine.Modules;

/// <summary>The loader outside bundle mode. The player has no loose assets, so every load fails at once.</summary>
public sealed class AssetEditorLoader : IAssetLoader
{
    private const int NoSession = 0;

    public int LoadObject(string bundleName, string assetName, string subAssetName, Type type, Action<EngineObject?> callback)
    {
        callback(null);
        return NoSession;
    }

    public int LoadObjectAsync(string bundleName, string assetName, string subAssetName, Type type, Action<EngineObject?> callback) =>
        LoadObject(bundleName, assetName, subAssetName, type, callback);

    public void ReleaseObject(EngineObject obj)
    {
        // Nothing is ever handed out.
    }

    public void StopLoad(int session)
    {
        // No load outlasts its request.
    }
}
