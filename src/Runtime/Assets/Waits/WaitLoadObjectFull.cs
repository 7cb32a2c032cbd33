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
        if (bundle.GetError() is { } error)
        {
            Fail(error);
            return false;
        }
        var source = bundle.AssetBundle!;
        if (sync)
        {
            assetObject = source.Load(assetName, assetType);
            hasLoaded = true;
            FailIfUnreadable(source);
        }
        else
        {
            request = source.LoadAsync(assetName, assetType);
            request.Completed += _ => FailIfUnreadable(source);
        }
        return false;
    }

    internal override void ReleaseBundle() => bundle?.Release();

    /// <summary>An asset that the bundle lacks is not an error, but one that it has and can't load is, as is a bundle that was closed meanwhile.</summary>
    private void FailIfUnreadable(Bundle source)
    {
        if (GetObject() != null)
            return;
        if (source == null)
            Fail($"The bundle {bundle!.BundleName} was closed before its '{assetName}' was loaded.");
        else if (source.GetLoadError(assetName) is { } error)
            Fail(error);
        else
            AssetManager.WarnIfOutdated(source, assetName);
    }
}
