namespace SrpEngine.Modules;

/// <summary>
/// A reduced mesh: loaded on request, again after a pause if that fails, and given back to the loader that it came from, since scripts may
/// install another one at any time.
/// </summary>
/// <param name="retryDelay">Seconds until a failed load may be tried again; doubled by each further failure.</param>
internal sealed class LodMesh(float retryDelay)
{
    /// <summary>The one that was asked last.</summary>
    private IAssetLoader? loader;
    private int session;
    private bool isLoading;
    private double retryTime;

    /// <summary>Null until it has arrived, and once somebody has destroyed it.</summary>
    public Mesh? Mesh { get; private set; }

    /// <summary>Asks a loader for the mesh, unless it is here, on its way from that loader or has just failed there.</summary>
    public void Load(IAssetLoader from, string bundleName, string assetName, string subAssetName, bool async)
    {
        if (Mesh != null || (from == loader && (isLoading || Time.ExactRealNow < retryTime)))
            return;
        Release();
        (loader, isLoading) = (from, true);
        session = async
            ? from.LoadObjectAsync(bundleName, assetName, subAssetName, typeof(Mesh), OnLoaded)
            : from.LoadObject(bundleName, assetName, subAssetName, typeof(Mesh), OnLoaded);
    }

    /// <summary>Gives the mesh back, or stops its load.</summary>
    public void Release()
    {
        if (isLoading)
            loader!.StopLoad(session);
        else if (!ReferenceEquals(Mesh, null))
            loader!.ReleaseObject(Mesh);
        (Mesh, isLoading) = (null, false);
    }

    private void OnLoaded(EngineObject? loaded)
    {
        // Who releases it from within the loader's call can't stop the load yet.
        if (isLoading && loaded.OrNull() is Mesh mesh)
        {
            (Mesh, isLoading) = (mesh, false);
            return;
        }
        isLoading = false;
        retryTime = Time.ExactRealNow + retryDelay;
        retryDelay *= 2f;
        if (loaded != null)
            loader!.ReleaseObject(loaded);
    }
}
