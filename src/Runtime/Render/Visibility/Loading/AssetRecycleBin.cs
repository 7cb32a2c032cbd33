using Brennik;

namespace SrpEngine.Modules;

/// <summary>Keeps released assets for a while in case they are wanted again; the more often one was recycled, the longer.</summary>
[OutlivesRestart]
public sealed partial class AssetRecycleBin : IRenderModule
{
    private const float ShortestStayFactor = 0.1f, LongestStayFactor = 10f;

    private static AssetRecycleBin? impl;

    private readonly Dictionary<string, BundleItem> bundleDic = [];
    private readonly LinkedList<AssetItem> waitReleaseList = [];
    private readonly List<AssetItem> releasedList = [];
    private CallbackChain<Action>.Link? updateHandle;
    private int totalAssetCount;
    private int totalUseCount;

    /// <summary>Called with a bundle's name when its first asset enters the bin.</summary>
    public Action<string>? assetBundleAddRefDel;

    /// <summary>Called with a bundle's name when its last asset leaves the bin.</summary>
    public Action<string>? assetBundleDelRefDel;

    private AssetRecycleBin() => Initialize();

    public static AssetRecycleBin Instance => impl ??= new AssetRecycleBin();

    /// <summary>The seconds that an asset of average use stays.</summary>
    public float CacheTime { get; set; } = 120f;

    /// <summary>The speed of the timers.</summary>
    public float Rate { get; set; } = 1f;

    private float AverageCount => totalAssetCount > 0 ? (float)totalUseCount / totalAssetCount : 0f;

    public void Initialize()
    {
        if (updateHandle is not { IsActive: true })
            updateHandle = SRPScheduler.Instance.AddFrameListener(Update, Lifetime.Program);
    }

    /// <summary>Empties the bin without calling its owner; the next <see cref="Instance"/> is a new one.</summary>
    public void Dispose()
    {
        SRPScheduler.Instance.RemoveFrameListener(updateHandle);
        bundleDic.Clear();
        waitReleaseList.Clear();
        releasedList.Clear();
        if (impl == this)
            impl = null;
    }

    public void RegisterAssetBundle(string bundleName) => bundleDic.TryAdd(bundleName, new BundleItem(bundleName));

    /// <summary>Puts an asset of a registered bundle into the bin.</summary>
    public bool Recycle(string? bundleName, string? assetName, EngineObject? obj)
    {
        if (string.IsNullOrEmpty(bundleName) || string.IsNullOrEmpty(assetName))
            Log.Error($"[AssetRecycleBin] Recycle Error! bundleName or assetName is Null! {bundleName}/{assetName}");
        else if (!bundleDic.TryGetValue(bundleName, out var bundle))
            Log.Error($"[AssetRecycleBin] Recycle Error! bundleItem is Null! {bundleName}/{assetName}");
        else if (obj == null)
            Log.Error($"[AssetRecycleBin] Recycle Error! obj is Null! {bundleName}/{assetName}");
        else
        {
            AddAsset(bundle, assetName, obj);
            return true;
        }
        return false;
    }

    /// <summary>Takes an asset back out; null if it isn't in the bin.</summary>
    public EngineObject? TryRevert(string bundleName, string assetName)
    {
        if (bundleDic.GetValueOrDefault(bundleName)?.assetDic.GetValueOrDefault(assetName) is not { } item)
            return null;
        var obj = item.obj;
        ReleaseAssetItem(item);
        return obj;
    }

    public void AddBundleRef(string bundleName) => assetBundleAddRefDel.Raise(bundleName);

    public void DelBundleRef(string bundleName) => assetBundleDelRefDel.Raise(bundleName);

    /// <summary>The seconds that an asset stays which was recycled this often.</summary>
    public float CalcCacheTime(int useCount) => CacheTime * Math.Clamp(useCount / AverageCount, ShortestStayFactor, LongestStayFactor);

    private void AddAsset(BundleItem bundle, string assetName, EngineObject obj)
    {
        if (!bundle.assetDic.TryGetValue(assetName, out var item))
        {
            bundle.assetDic[assetName] = item = new AssetItem(bundle, assetName);
            totalAssetCount++;
        }
        totalUseCount++;
        item.obj = obj;
        item.timer = CalcCacheTime(++item.useCount);
        if (item.node is not null)
        {
            Log.Error($"[AssetRecycleBin] AddAsset Error! obj is Exist! {bundle.bundleName}/{assetName}");
            return;
        }
        item.node = waitReleaseList.AddLast(item);
        if (++bundle.assetCount == 1)
            AddBundleRef(bundle.bundleName);
    }

    private void Update()
    {
        foreach (var item in waitReleaseList)
        {
            item.timer -= Time.DeltaTime * Rate;
            if (item.timer <= 0f)
                releasedList.Add(item);
        }
        // The owner's callback may recycle an item again before its turn.
        for (var i = 0; i < releasedList.Count; i++)
        {
            if (releasedList[i].timer <= 0f)
                ReleaseAssetItem(releasedList[i]);
        }
        releasedList.Clear();
    }

    private void ReleaseAssetItem(AssetItem item)
    {
        if (item.node is null)
            return;
        waitReleaseList.Remove(item.node);
        item.node = null;
        item.obj = null;
        if (--item.bundleItem.assetCount == 0)
            DelBundleRef(item.bundleItem.bundleName);
    }

    private sealed class BundleItem(string bundleName)
    {
        public readonly string bundleName = bundleName;
        public readonly Dictionary<string, AssetItem> assetDic = [];

        /// <summary>How many of its assets are in the bin.</summary>
        public int assetCount;
    }

    private sealed class AssetItem(BundleItem bundleItem, string assetName)
    {
        public readonly BundleItem bundleItem = bundleItem;
        public readonly string assetName = assetName;
        public EngineObject? obj;
        public int useCount;

        /// <summary>Seconds left.</summary>
        public float timer;

        /// <summary>Null while the asset isn't in the bin.</summary>
        public LinkedListNode<AssetItem>? node;
    }
}
