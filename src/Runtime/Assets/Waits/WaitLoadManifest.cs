namespace Brennik;

/// <summary>Waits for a manifest and makes it the active one. One that can't be read leaves the old one in place.</summary>
[ScriptOpen]
public sealed class WaitLoadManifest : WaitLoadObject
{
    private readonly OutdatedVersions versions;
    private readonly AssetBundleItem bundle;
    private BundleManifest? manifest;

    internal WaitLoadManifest(OutdatedVersions versions, AssetBundleItem bundle)
    {
        this.versions = versions;
        this.bundle = bundle;
    }

    public override bool StillWaiting => Error is null && ReferenceEquals(manifest, null);

    public override EngineObject? GetObject() => manifest;

    private protected override bool Update()
    {
        if (!bundle.IsReady())
            return true;
        manifest = bundle.Error is null ? bundle.AssetBundle!.Load<BundleManifest>(BundleManifest.AssetName) : null;
        bundle.Destroy(unloadAllLoadedObjects: false);
        if (ReferenceEquals(manifest, null))
            Fail(bundle.Error ?? $"The bundle {bundle.BundleName} has no manifest.");
        else
            versions.UseManifest(manifest, bundle.BundleName, bundle.Task is DownloadedBundle);
        return false;
    }
}
