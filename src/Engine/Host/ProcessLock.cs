namespace Engine;

/// <summary>A file that one process at a time can hold, until it disposes it or ends. The file stays behind.</summary>
public static class ProcessLock
{
    private const int IsHeld = 11; // EWOULDBLOCK
    private const int RetryDelay = 10; // milliseconds

    /// <returns>Null if another one holds it for all of the time to wait, in milliseconds.</returns>
    public static IDisposable? Take(string path, int wait)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        for (; ; wait -= RetryDelay)
        {
            try
            {
                return new FileStream(path, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
            }
            catch (IOException e) when (e.HResult == IsHeld)
            {
                if (wait <= 0)
                    return null;
                Thread.Sleep(RetryDelay);
            }
        }
    }
}
