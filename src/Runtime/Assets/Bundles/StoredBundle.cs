namespace Brennik;

/// <summary>Opens a bundle that is on disk. A downloaded file is verified when a run first opens it.</summary>
internal sealed class StoredBundle(AssetBundleCache cache, string path, string bundleName, Hash128 hash) : AssetBundleLoadTask(bundleName, hash, path)
{
    /// <summary>A bundle that was opened synchronously.</summary>
    public StoredBundle(AssetBundleCache cache, Bundle bundle, string bundleName, Hash128 hash)
        : this(cache, bundle.Path, bundleName, hash) => (AssetBundle, IsOver) = (bundle, true);

    public Bundle? AssetBundle { get; private set; }

    protected override IEnumerator<object?> Load()
    {
        if (cache.NeedsVerifying(Location))
        {
            var verifying = Task.Run(() => BundleFileCheck.IsIntact(Location));
            // At least for one frame: an error within the call that starts the load is final, and a corrupt file is to be downloaded again.
            do
                yield return null;
            while (!LoadBudget.HasEnded(verifying));
            if (!verifying.Result)
            {
                cache.DropCorruptFile(Location, AssetBundleName, Hash);
                Error = AssetBundleCache.CorruptFileError(AssetBundleName, Hash);
                yield break;
            }
            cache.MarkVerified(Location);
        }

        var opening = Bundle.OpenAsync(Location);
        try
        {
            while (!opening.IsDone)
                yield return null;
        }
        finally
        {
            if (Error is not null)
                opening.Completed += static aborted => ((BundleOpenRequest)aborted).Bundle.OrNull()?.Close(destroyObjects: true);
        }
        AssetBundle = opening.Bundle;
        if (AssetBundle == null)
        {
            cache.DeleteCache(AssetBundleName, Hash);
            Error = AssetBundleCache.CorruptFileError(AssetBundleName, Hash);
        }
    }
}
