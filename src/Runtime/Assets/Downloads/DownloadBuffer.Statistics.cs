namespace Brennik;

// Counters for the debug overlay, updated only while it is enabled.
internal sealed partial class DownloadBuffer
{
    public bool IsDebug { get; set; }

    /// <summary>Flushes since the last reset.</summary>
    public int TotalIOCount { get; private set; }

    /// <summary>Bytes put into the buffer since the last reset.</summary>
    public int TotalBufferedSize { get; private set; }

    /// <summary>Bytes written to files since the last reset.</summary>
    public int TotalWrittenSize { get; private set; }

    /// <summary>Bytes received since the last reset.</summary>
    public int DownloadSpeed { get; private set; }

    public int TotalFinishedCount { get; private set; }

    public int TotalFailedCount { get; private set; }

    public void ResetCounters() => TotalIOCount = TotalBufferedSize = TotalWrittenSize = DownloadSpeed = 0;

    private void CountReceived(int bytes) => DownloadSpeed += IsDebug ? bytes : 0;

    private void CountKept(int bytes) => TotalBufferedSize += IsDebug ? bytes : 0;

    private void CountWritten(int bytes) => TotalWrittenSize += IsDebug ? bytes : 0;

    private void CountWriteOut() => TotalIOCount += IsDebug ? 1 : 0;

    private void CountCompletion(bool isSuccess)
    {
        if (!IsDebug)
            return;
        TotalFinishedCount++;
        if (!isSuccess)
            TotalFailedCount++;
    }
}
