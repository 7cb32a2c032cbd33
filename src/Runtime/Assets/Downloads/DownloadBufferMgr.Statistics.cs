/*
 * Sums up the counters of the active buffers about once a second for the overlay. Count reads each
 * buffer, copies it into a DebugLog and then resets its interval counters, so the next count sees
 * only what came since. Between counts the fields keep their last values, which OnGUI reads.
 */
namespace Brennik;

// Per-second totals over all buffers, for the debug overlay.
public static partial class DownloadBufferMgr
{
    /// <summary>Seconds.</summary>
    private const float CountInterval = 1f;

    private static readonly PerGame<Statistics> Totals = new(static () => new Statistics());

    private sealed class Statistics
    {
        public readonly List<DebugLog> debugLogs = [];
        public int totalIOSpeed;
        public int totalWritedMemSpeed;
        public int totalWritedDiskSpeed;
        public int totalDownloadSpeed;
        public int totalBufferSize;
        public int totalBufferUsedSize;
        public int totalFinishedCount;
        public int totalFalidCount;

        /// <summary>Bytes since the start of the game.</summary>
        public long totalWritedSize;

        private float lastFlushTimeStamp;

        public void Count(float now)
        {
            // Calls that come too early change nothing. With counts at 10.0 and calls at 10.4 and
            // 11.5, the last one counts, over 1.5 seconds.
            var elapsed = now - lastFlushTimeStamp;
            if (elapsed < CountInterval)
                return;
            lastFlushTimeStamp = now;
            totalIOSpeed = totalWritedMemSpeed = totalWritedDiskSpeed = totalDownloadSpeed = 0;
            // The buffers' finished and failed counts survive ResetCounters, so these sums start
            // from zero each time and cover the buffers that are active now.
            totalBufferSize = totalBufferUsedSize = totalFinishedCount = totalFalidCount = 0;
            debugLogs.Clear();
            foreach (var buffer in activeBuffers.Value)
            {
                totalIOSpeed += buffer.TotalIOCount;
                totalWritedMemSpeed += buffer.TotalBufferedSize;
                totalWritedDiskSpeed += buffer.TotalWrittenSize;
                totalDownloadSpeed += buffer.DownloadSpeed;
                totalBufferSize += buffer.BufferLength;
                totalBufferUsedSize += buffer.UsedCache;
                totalFinishedCount += buffer.TotalFinishedCount;
                totalFalidCount += buffer.TotalFailedCount;
                // Must come before the reset: the struct copies the counters, and afterwards its
                // speeds would be 0.
                debugLogs.Add(new DebugLog(buffer, elapsed));
                buffer.ResetCounters();
            }
            // The sum holds the bytes of this interval only, so adding it up counts none twice.
            totalWritedSize += totalWritedDiskSpeed;
            // The fraction is cut off: 5 flushes in 2 seconds show as 2. The early return keeps
            // elapsed at 1 or more.
            totalIOSpeed = (int)(totalIOSpeed / elapsed);
            debugLogs.Sort(static (a, b) => b.Capacity.CompareTo(a.Capacity));
        }
    }

    /// <summary>One buffer as the overlay shows it.</summary>
    private readonly struct DebugLog(DownloadBuffer buffer, float elapsed)
    {
        /// <summary>Bytes.</summary>
        public int Capacity { get; } = buffer.BufferLength;

        /// <summary>
        /// A buffer without capacity counts as full. Multiplying by 100f first avoids an integer
        /// division: 256 of 1024 bytes give 25, not 0.
        /// </summary>
        public float UsedPercent { get; } = buffer.BufferLength > 0 ? 100f * buffer.UsedCache / buffer.BufferLength : 100f;

        /// <summary>Bytes per second.</summary>
        public float DiskWriteSpeed { get; } = buffer.TotalWrittenSize / elapsed;

        /// <summary>Bytes per second.</summary>
        public float DownloadSpeed { get; } = buffer.DownloadSpeed / elapsed;

        /// <summary>Bytes.</summary>
        public int FileSize { get; } = buffer.FileSize;

        /// <summary>Bytes.</summary>
        public int ReceivedSize { get; } = buffer.ReceivedSize;

        /// <summary>
        /// DownloadBuffer.Clear sets the size to 0 when a download is over, so a positive size
        /// means that one is in progress.
        /// </summary>
        public bool IsFree => FileSize <= 0;
    }
}
