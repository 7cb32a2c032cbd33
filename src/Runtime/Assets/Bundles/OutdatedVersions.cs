namespace Brennik;

/// <summary>
/// Decides where a game may use other versions of its bundles than the manifest's. One that has fetched its manifest from the server never
/// does. One that has started without a server goes on with what is on disk: an earlier run may have begun an update, and have left a manifest
/// whose bundles were never fetched.
/// </summary>
internal sealed class OutdatedVersions(AssetBundleCache cache)
{
    /// <summary>Seconds after a failed download for which the versions on disk will do. Then the server is asked again.</summary>
    private const float OfflineTime = 60f;

    /// <summary>Seconds for which a server that can't be reached is asked, if a version on disk will do.</summary>
    private const float Patience = 5f;

    /// <summary>The same after a failure. A game that starts waits that long again and again.</summary>
    private const float PatienceOffline = 1f;

    private static readonly Logger Logger = LogSystem.GetLogger("AssetBundleManager");

    /// <summary>The manifest that came with the program tells what old versions need; null if nothing may be outdated.</summary>
    private BundleManifest? packagedManifest;

    private readonly HashSet<string> absent = [];
    private float offlineUntil;
    private string failure = "";

    public BundleManifest? Manifest { get; private set; }

    /// <summary>Whether the manifest was fetched in this run.</summary>
    public bool AreFromServer { get; private set; }

    /// <summary>Any version on disk will do.</summary>
    public bool AreAccepted => !AreFromServer && Time.RealNow < offlineUntil;

    public void UseManifest(BundleManifest? manifest, string bundleName, bool fromServer)
    {
        Manifest = manifest;
        // A local manifest may be the one that was fetched before.
        AreFromServer = manifest != null && (fromServer || AreFromServer);
        packagedManifest = manifest == null || AreFromServer ? null : cache.LoadPackagedManifest(bundleName);
    }

    /// <summary>The version to load; zero for an unknown bundle.</summary>
    public Hash128 HashOf(string bundle)
    {
        var hash = Manifest!.GetHash(bundle);
        // Scripts that are older than the update may ask for what it has dropped.
        return !hash.IsValid && packagedManifest != null && IsOnDisk(bundle) ? packagedManifest.GetHash(bundle) : hash;
    }

    /// <summary>What a bundle needs, also in the version that is on disk.</summary>
    public string[] DependenciesOf(string bundle)
    {
        var needed = Manifest!.GetAllDependencies(bundle);
        return packagedManifest == null ? needed : [.. needed, .. packagedManifest.GetAllDependencies(bundle).Except(needed).Where(IsOnDisk)];
    }

    /// <summary>Others were opened without this bundle, which isn't on disk.</summary>
    public void NoteAbsence(string bundle) => absent.Add(bundle);

    /// <summary>The bundle is new in an update that was only begun, so what is on disk may work without it.</summary>
    public bool IsNew(string bundle) => packagedManifest != null && !packagedManifest.GetHash(bundle).IsValid;

    /// <summary>How many seconds a server that can't be reached is asked for a bundle.</summary>
    public float PatienceFor(string bundle, Hash128 hash) =>
        !CanDoWithout(bundle, hash) ? float.PositiveInfinity : AreAccepted ? PatienceOffline : Patience;

    /// <summary>Goes on with the versions on disk, if that is possible, since a download has failed.</summary>
    public void NoteFailure(AssetBundleLoadTask download)
    {
        if (!CanDoWithout(download.AssetBundleName, download.Hash))
            return;
        offlineUntil = Time.RealNow + OfflineTime;
        failure = download.Error!;
    }

    /// <summary>Says so if a file isn't the version that was asked for.</summary>
    public void WarnIfOutdated(string bundle, Hash128 hash, string path)
    {
        if (AreAccepted && hash.IsValid && !path.EndsWith(hash.ToString(), StringComparison.Ordinal))
            Logger.LogWarning("The bundle {0} stays at its version on disk: {1}", bundle, failure);
    }

    /// <summary>Another version is on disk, or nothing there needs the bundle. The manifest's own bundle has no hash.</summary>
    private bool CanDoWithout(string bundle, Hash128 hash) => !(AreFromServer && hash.IsValid) && (absent.Contains(bundle) || IsNew(bundle) || cache.Find(bundle, hash, ignoreHashCheck: true).Length > 0);

    private bool IsOnDisk(string bundle) => cache.Find(bundle, Manifest!.GetHash(bundle), ignoreHashCheck: true).Length > 0;
}
