namespace Brennik;

/// <summary>The way of a bundle from the server to the disk, or from there to the game. It advances once per frame.</summary>
internal abstract class AssetBundleLoadTask(string bundleName, Hash128 hash, string location)
{
    private IEnumerator<object?>? steps;

    public string AssetBundleName { get; } = bundleName;

    /// <summary>The version that was asked for; zero for the manifest's bundle.</summary>
    public Hash128 Hash { get; } = hash;

    /// <summary>The path or URL that the bundle comes from.</summary>
    public string Location { get; } = location;

    public string? Error { get; protected set; }

    public bool IsOver { get; protected set; }

    public void Update()
    {
        try
        {
            IsOver = !(steps ??= Load()).MoveNext();
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Error = e.Message;
            IsOver = true;
        }
    }

    public void Abort()
    {
        Error ??= AssetManager.ShutDown;
        IsOver = true;
        steps?.Dispose();
    }

    /// <summary>Yields until the next frame. An abort only runs the "finally" blocks.</summary>
    protected abstract IEnumerator<object?> Load();
}
