namespace Packer;

/// <summary>Lets one run at a time write into an output folder. The others wait.</summary>
internal static class OutputLock
{
    private const int RetryMilliseconds = 100;

    /// <returns>What releases the folder when it is disposed; so does the end of the process.</returns>
    public static IDisposable Take(string output)
    {
        Directory.CreateDirectory(output);
        for (var isFirst = true; ; isFirst = false)
        {
            if (ProcessLock.TryTake(Path.Join(output, "lock")) is { } taken)
                return taken;
            if (isFirst)
                Log.Info($"Another run is packing into {output}; this one waits.");
            Thread.Sleep(RetryMilliseconds);
        }
    }
}
