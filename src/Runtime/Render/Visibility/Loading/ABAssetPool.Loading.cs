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
        var load = bundle.OrNull()?.LoadPartAsync(request.assetName, request.subAssetName, request.type);
        if (load is { IsReady: false } && request.async)
            asyncLoads.Enqueue((request, load));
        else
            Answer(request, load?.Asset);
    }

    /// <summary>An asynchronous load gets one frame; reading its assets completes it.</summary>
    private void WaitAsyncLoadAssets()
    {
        while (asyncLoads.TryDequeue(out var running))
            Answer(running.Request, running.Load.Asset);
    }

    private void Answer(in AssetItem request, EngineObject? obj)
    {
        if (obj == null)
        {
            OnObjectLoadFaild(request);
            return;
        }
        // The pool ends one load of each object, however often it was requested.
        if (refCounts.TryGetValue(obj, out var count))
            Bundle.Unload(obj);
        refCounts[obj] = count + 1;
        waitUnloadList.Remove(obj);
        loader.OnObjectLoaded(request.session, obj);
    }

    private void OnObjectLoadFaild(in AssetItem request)
    {
        Log.Error($"[ABAssetPool] OnObjectLoadFaild: bundleName={bundleName}, assetName={request.assetName}, subAssetName={request.subAssetName}");
        loader.OnObjectLoaded(request.session, null);
    }

    private readonly record struct AssetItem(string assetName, string subAssetName, Type type, int session, bool async);
}
