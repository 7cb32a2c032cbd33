namespace Packer;

/// <summary>Lets one run at a time write into an output folder. The others wait.</summary>
internal static class OutputLock
{
    private const int RetryMilliseconds = 100;

    /// <summary>EWOULDBLOCK: another process holds the lock.</summary>
    private const int IsLocked = 11;

    /// <returns>What releases the folder when it is disposed; so does the end of the process.</returns>
    public static IDisposable Take(string output)
    {
        Directory.CreateDirectory(output);
        for (var isFirst = true; ; isFirst = false)
        {
            try
            {
                return new FileStream(Path.Join(output, "lock"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
            }
            catch (IOException e) when (e.HResult == IsLocked)
            {
                if (isFirst)
                    Log.Info($"Another run is packing into {output}; this one waits.");
                Thread.Sleep(RetryMilliseconds);
            }
        }
    }
}
