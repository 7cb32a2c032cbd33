namespace Brennik;

/// <summary>The asset system of one game: its parts and the loads under way.</summary>
internal sealed class AssetSystem : IDisposable
{
    private const int DownloadWorkers = 4;

    private readonly List<(WaitLoadAsset Load, AssetBundleItem? Bundle)> waitings = [];
    private CallbackChain<Action>.Link? updateHandle;

    public AssetSystem()
    {
        Versions = new OutdatedVersions(Cache);
        Loader = new AssetBundleLoader(Cache, Downloader, Versions);
        Bundles = new AssetBundleManager(Loader, Versions);
    }

    public AssetBundleCache Cache { get; } = new();

    public AssetBundleDownloader Downloader { get; } = new(DownloadWorkers);

    public OutdatedVersions Versions { get; }

    public AssetBundleLoader Loader { get; }

    public AssetBundleManager Bundles { get; }

    public AssetBundleFileInfo FileInfo { get; } = new();

    /// <summary>Steps a load in each frame until it is over.</summary>
    /// <param name="waiting">The load.</param>
    /// <param name="bundle">Stays open until then, even if whoever asked for the load releases it before.</param>
    public T Watch<T>(T waiting, AssetBundleItem? bundle = null) where T : WaitLoadAsset
    {
        bundle?.Retain();
        waitings.Add((waiting, bundle));
        return waiting;
    }

    /// <summary>Updates the system in every frame.</summary>
    public void Start()
    {
        Scheduler.RemoveFrameListener(updateHandle);
        updateHandle = Scheduler.AddFrameListener(Update, Lifetime.Game);
    }

    public void Update()
    {
        Loader.Update();
        Bundles.Update();
        // In this order a bundle that opens is used in the same frame.
        // A scene that activates may start more loads, so the list can grow during the loop.
        for (var i = 0; i < waitings.Count; i++)
        {
            if (!waitings[i].Load.IsOver)
                waitings[i].Load.Step();
        }
        waitings.RemoveAll(HasEnded);
    }

    /// <summary>Closes all bundles once the running loads have ended. Loaded objects stay with whoever uses them.</summary>
    public WaitInstruction ShutDown()
    {
        Versions.UseManifest(null, "", fromServer: false);
        FailWaitings();
        return new WaitShutDown(this);
    }

    /// <summary>Ends everything at once: loads, downloads, and open bundles with their assets.</summary>
    public void Dispose()
    {
        FailWaitings();
        Loader.Abort();
        Bundles.UnloadAll(unloadAllLoadedObjects: true);
    }

    private static bool HasEnded((WaitLoadAsset Load, AssetBundleItem? Bundle) waiting)
    {
        var (load, bundle) = waiting;
        if (!load.IsOver || load.StillWaiting)
            return false;
        bundle?.Release();
        if (load.Error is not null)
            bundle?.FailedLoads += 1;
        return true;
    }

    private void FailWaitings()
    {
        foreach (var (load, _) in waitings)
        {
            // Otherwise only its asset is still being read, which goes on.
            if (!load.IsOver)
                load.Fail(AssetManager.ShutDown);
        }
        waitings.Clear();
    }

    private sealed class WaitShutDown(AssetSystem system) : WaitInstruction
    {
        private bool isOver;

        public override bool KeepWaiting
        {
            get
            {
                if (isOver)
                    return false;
                if (system.Bundles.HasLoadingBundles() || system.Loader.IsLoadingManifest)
                    return true;
                isOver = true;
                Scheduler.RemoveFrameListener(system.updateHandle);
                system.Bundles.UnloadAll(unloadAllLoadedObjects: false);
                return false;
            }
        }
    }
}
