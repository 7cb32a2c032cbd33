namespace Packer;

/// <summary>Lets one run at a time write into an output folder. The others wait.</summary>
internal static class OutputLock
{
    /// <returns>What releases the folder when it is disposed; so does the end of the process.</returns>
    public static IDisposable Take(string output)
    {
        var file = Path.Join(output, "lock");
        if (ProcessLock.Take(file, wait: 0) is { } free)
            return free;
        Log.Info($"Another run is packing into {output}; this one waits.");
        return ProcessLock.Take(file, wait: int.MaxValue)!;
    }
}
