namespace Brennik;

// Per-second totals over all buffers, for the debug overlay.
public static partial class DownloadBufferMgr
{
    /// <summary>Seconds.</summary>
    private const float CountInterval = 1f;

    private static readonly List<DebugLog> DebugLogs = [];

    private static float lastFlushTimeStamp;
    private static int totalIOSpeed;
    private static int totalWritedMemSpeed;
    private static int totalWritedDiskSpeed;
    private static int totalDownloadSpeed;
    private static int totalBufferSize;
    private static int totalBufferUsedSize;
    private static int totalFinishedCount;
    private static int totalFalidCount;

    /// <summary>Bytes since the start of the game.</summary>
    private static long totalWritedSize;

    private static void ResetTotals()
    {
        totalWritedSize = 0;
        totalFinishedCount = totalFalidCount = 0;
    }

    private static void Count(float now)
    {
        var elapsed = now - lastFlushTimeStamp;
        if (elapsed < CountInterval)
            return;
        lastFlushTimeStamp = now;
        totalIOSpeed = totalWritedMemSpeed = totalWritedDiskSpeed = totalDownloadSpeed = 0;
        totalBufferSize = totalBufferUsedSize = totalFinishedCount = totalFalidCount = 0;
        DebugLogs.Clear();
        foreach (var buffer in ActiveBufferList)
        {
            totalIOSpeed += buffer.TotalIOCount;
            totalWritedMemSpeed += buffer.TotalBufferedSize;
            totalWritedDiskSpeed += buffer.TotalWrittenSize;
            totalDownloadSpeed += buffer.DownloadSpeed;
            totalBufferSize += buffer.BufferLength;
            totalBufferUsedSize += buffer.UsedCache;
            totalFinishedCount += buffer.TotalFinishedCount;
            totalFalidCount += buffer.TotalFailedCount;
            DebugLogs.Add(new DebugLog(buffer, elapsed));
            buffer.ResetCounters();
        }
        totalWritedSize += totalWritedDiskSpeed;
        totalIOSpeed = (int)(totalIOSpeed / elapsed);
        DebugLogs.Sort(static (a, b) => b.Capacity.CompareTo(a.Capacity));
    }

    /// <summary>One buffer as the overlay shows it.</summary>
    private readonly struct DebugLog(DownloadBuffer buffer, float elapsed)
    {
        /// <summary>Bytes.</summary>
        public int Capacity { get; } = buffer.BufferLength;

        public float UsedPercent { get; } = buffer.BufferLength > 0 ? 100f * buffer.UsedCache / buffer.BufferLength : 100f;

        /// <summary>Bytes per second.</summary>
        public float DiskWriteSpeed { get; } = buffer.TotalWrittenSize / elapsed;

        /// <summary>Bytes per second.</summary>
        public float DownloadSpeed { get; } = buffer.DownloadSpeed / elapsed;

        /// <summary>Bytes.</summary>
        public int FileSize { get; } = buffer.FileSize;

        /// <summary>Bytes.</summary>
        public int ReceivedSize { get; } = buffer.ReceivedSize;

        public bool IsFree => FileSize <= 0;
    }
}
