namespace Brennik;

/// <summary>Waits for a manifest and makes it the active one. One that can't be read leaves the old one in place.</summary>
[ScriptOpen]
public sealed class WaitLoadManifest : WaitLoadObject
{
    private readonly AssetBundleLoader loader;
    private readonly OutdatedVersions versions;
    private readonly AssetBundleLoadTask task;
    private BundleManifest? manifest;

    /// <param name="loader">Opens the bundle once it is downloaded.</param>
    /// <param name="versions">Gets the manifest.</param>
    /// <param name="task">The load of the manifest's bundle.</param>
    internal WaitLoadManifest(AssetBundleLoader loader, OutdatedVersions versions, AssetBundleLoadTask task)
    {
        this.loader = loader;
        this.versions = versions;
        this.task = task;
    }

    public override bool StillWaiting => Error is null && ReferenceEquals(manifest, null);

    public override EngineObject? GetObject() => manifest;

    private protected override bool Update()
    {
        if (!task.IsOver)
            return true;
        var bundle = task is StoredBundle stored ? stored.AssetBundle : task.Error is null ? loader.LoadLocalSync(task.AssetBundleName, default) : null;
        manifest = bundle.OrNull()?.Load<BundleManifest>(BundleManifest.AssetName);
        bundle.OrNull()?.Close(destroyObjects: false);
        if (ReferenceEquals(manifest, null))
            Fail(task.Error ?? $"The bundle {task.AssetBundleName} has no manifest.");
        else
            versions.UseManifest(manifest, task.AssetBundleName, fromServer: task is DownloadedBundle);
        return false;
    }
}
