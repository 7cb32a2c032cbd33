using System.Diagnostics.CodeAnalysis;

namespace SrpEngine.Modules;

/// <summary>A loader that asks the scripts for each single object. They answer every session once, through <see cref="OnObjectLoaded"/>.</summary>
[ScriptType(HasNew = true)]
public sealed class AssetDelegateLoader : IAssetLoader
{
    private readonly Dictionary<int, Action<EngineObject?>> waitingLoadMap = [];

    [ScriptMember] public LoadObjectDelegate? loadObjectDel;
    [ScriptMember] public ReleaseObjectDelegate? releaseObjectDel;

    [ScriptType("SrpEngine.Modules.AssetDelegateLoader.LoadObjectDelegate")]
    public delegate void LoadObjectDelegate(string bundleName, string assetName, string subAssetName, Type type, int session, bool async);

    [ScriptType("SrpEngine.Modules.AssetDelegateLoader.ReleaseObjectDelegate")]
    public delegate void ReleaseObjectDelegate(EngineObject obj);

    [ScriptMember]
    public int LoadObject(string bundleName, string assetName, string subAssetName, Type type, Action<EngineObject?> callback) =>
        Request(bundleName, assetName, subAssetName, type, callback, async: false);

    [ScriptMember]
    public int LoadObjectAsync(string bundleName, string assetName, string subAssetName, Type type, Action<EngineObject?> callback) =>
        Request(bundleName, assetName, subAssetName, type, callback, async: true);

    /// <summary>The scripts' answer. The object of a stopped load is handed back.</summary>
    [ScriptMember]
    public void OnObjectLoaded(int session, EngineObject? obj)
    {
        if (waitingLoadMap.Remove(session, out var callback))
            callback(obj);
        else if (obj != null)
            ReleaseObject(obj);
    }

    [ScriptMember]
    public void ReleaseObject([AllowNull] EngineObject obj)
    {
        if (!ReferenceEquals(obj, null))
            Events.CallEach(releaseObjectDel, obj, static (release, asset) => release(asset));
    }

    [ScriptMember] public void StopLoad(int session) => waitingLoadMap.Remove(session);

    [ScriptMember]
    public void Dispose()
    {
        waitingLoadMap.Clear();
        loadObjectDel = null;
        releaseObjectDel = null;
    }

    private int Request(string bundleName, string assetName, string subAssetName, Type type, Action<EngineObject?> callback, bool async)
    {
        var session = Loaders.Instance.IncSession();
        waitingLoadMap[session] = callback;
        // Requests come from within a camera's rendering, which must go on.
        if (loadObjectDel is { } load && Events.Try(() => load(bundleName, assetName, subAssetName, type, session, async)) is not null)
            OnObjectLoaded(session, null);
        return session;
    }
}
