namespace SrpEngine.Modules;

// The request queue.
public sealed partial class ABAssetPool
{
    private readonly List<AssetItem> waitLoadList = [];
    private readonly Queue<(AssetItem Request, AssetLoad Load)> asyncLoads = [];

    public void LoadAsset(string assetName, string subAssetName, Type type, int session, bool async) =>
        waitLoadList.Add(new AssetItem(assetName, subAssetName, type, session, async));

    private void UpdateLoadList(int maxLoadCount, int maxThreadCount)
    {
        var started = 0;
        for (var index = 0; index < waitLoadList.Count && started < maxLoadCount && isBundleAnswered;)
        {
            var request = waitLoadList[index];
            if (request.async && asyncLoads.Count >= maxThreadCount)
            {
                index++;
                continue;
            }
            waitLoadList.RemoveAt(index);
            started++;
            Start(request);
        }
    }

    private void Start(in AssetItem request)
    {
        if (TryGetCache(request) is { } cached)
            OnObjectLoaded(cached, request);
        else if (bundle == null)
            OnObjectLoadFaild(request);
        else if (request.async)
            asyncLoads.Enqueue((request, bundle.LoadAllAsync(request.assetName, request.type)));
        else
            Answer(request, bundle.LoadAll(request.assetName, request.type));
    }

    /// <summary>An asynchronous load gets one frame; reading its assets completes it.</summary>
    private void WaitAsyncLoadAssets()
    {
        while (asyncLoads.TryDequeue(out var running))
            Answer(running.Request, running.Load.Assets);
    }

    private void Answer(in AssetItem request, IReadOnlyList<EngineObject> loaded)
    {
        foreach (var obj in loaded)
        {
            if (obj == null || obj.Name != request.subAssetName)
                continue;
            OnObjectLoaded(obj, request);
            return;
        }
        OnObjectLoadFaild(request);
    }

    private void OnObjectLoaded(EngineObject obj, in AssetItem request)
    {
        AddCache(obj, request);
        loader.OnObjectLoaded(request.session, obj);
    }

    private void OnObjectLoadFaild(in AssetItem request)
    {
        Log.Error($"[ABAssetPool] OnObjectLoadFaild: bundleName={bundleName}, assetName={request.assetName}, subAssetName={request.subAssetName}");
        loader.OnObjectLoaded(request.session, null);
    }

    private readonly record struct AssetItem(string assetName, string subAssetName, Type type, int session, bool async);
}
