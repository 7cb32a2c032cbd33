namespace Brennik;

/// <summary>The load of one bundle, which advances once per frame until there is a bundle or an error.</summary>
internal abstract class AssetBundleLoadTask(string bundleName, Hash128 hash, string location)
{
    private IEnumerator<object?>? steps;

    public string AssetBundleName { get; } = bundleName;

    /// <summary>The version that was asked for; zero for the manifest's bundle.</summary>
    public Hash128 Hash { get; } = hash;

    /// <summary>The path or URL that the bundle comes from.</summary>
    public string Location { get; } = location;

    public Bundle? AssetBundle { get; protected set; }

    public string? Error { get; protected set; }

    public virtual bool IsOver => Error is not null || !ReferenceEquals(AssetBundle, null);

    public void Update()
    {
        try
        {
            (steps ??= Load()).MoveNext();
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Error = e.Message;
        }
    }

    public void Abort()
    {
        Error ??= AssetManager.ShutDown;
        steps?.Dispose();
    }

    /// <summary>Yields until the next frame. An abort only runs the "finally" blocks.</summary>
    protected abstract IEnumerator<object?> Load();
}
