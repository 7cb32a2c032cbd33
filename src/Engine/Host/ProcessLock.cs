namespace Engine;

/// <summary>A file that one process at a time can hold, until it disposes it or ends. The file stays behind.</summary>
public static class ProcessLock
{
    private const int IsHeld = 11; // EWOULDBLOCK

    /// <returns>Null while another one holds it.</returns>
    public static IDisposable? TryTake(string path)
    {
        try
        {
            return new FileStream(path, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
        }
        catch (IOException e) when (e.HResult == IsHeld)
        {
            return null;
        }
    }
}
