namespace Brennik;

// Counters for the debug overlay, updated only while it is enabled.
internal sealed partial class DownloadBuffer
{
    public bool IsDebug { get; set; }

    /// <summary>Flushes since the last reset.</summary>
    public int TotalIOCount { get; private set; }

    /// <summary>Bytes put into the buffer since the last reset.</summary>
    public int TotalWrited2MemSize { get; private set; }

    /// <summary>Bytes written to files since the last reset.</summary>
    public int TotalWrited2DiskSize { get; private set; }

    /// <summary>Bytes received since the last reset.</summary>
    public int DownloadSpeed { get; private set; }

    public int TotalFinishedCount { get; private set; }

    public int TotalFaildCount { get; private set; }

    public void ResetCounters() => TotalIOCount = TotalWrited2MemSize = TotalWrited2DiskSize = DownloadSpeed = 0;

    private void CountReceived(int bytes) => DownloadSpeed += IsDebug ? bytes : 0;

    private void CountKept(int bytes) => TotalWrited2MemSize += IsDebug ? bytes : 0;

    private void CountWritten(int bytes) => TotalWrited2DiskSize += IsDebug ? bytes : 0;

    private void CountWriteOut() => TotalIOCount += IsDebug ? 1 : 0;

    private void CountCompletion(bool isSuccess)
    {
        if (!IsDebug)
            return;
        TotalFinishedCount++;
        if (!isSuccess)
            TotalFaildCount++;
    }
}
