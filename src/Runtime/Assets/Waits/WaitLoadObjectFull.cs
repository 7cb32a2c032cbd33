namespace Brennik;

/// <summary>Waits until a bundle and its dependencies are there, then loads an asset from it.</summary>
internal class WaitLoadObjectFull(AssetBundleItem? bundle, string assetName, Type assetType, bool sync) : WaitLoadObject
{
    private EngineObject? assetObject;
    private AssetLoad? request;
    private bool hasLoaded;

    /// <summary>A load that was refused.</summary>
    public WaitLoadObjectFull(string error) : this(null, "", typeof(EngineObject), sync: false) => Fail(error);

    public override bool StillWaiting => Error is null && !hasLoaded && request is not { IsDone: true };

    public override EngineObject? GetObject() => hasLoaded ? assetObject : request is { IsDone: true } ? request.Asset : null;

    private protected override bool Update()
    {
        if (!bundle!.IsReady())
            return true;
        if (bundle.Error is { } error)
        {
            Fail(error);
            return false;
        }
        if (sync)
        {
            assetObject = bundle.AssetBundle!.Load(assetName, assetType);
            hasLoaded = true;
        }
        else
        {
            request = bundle.AssetBundle!.LoadAsync(assetName, assetType);
        }
        return false;
    }
}
