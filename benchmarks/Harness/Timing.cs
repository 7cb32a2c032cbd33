using System.Diagnostics;
using System.Globalization;
using System.Runtime.InteropServices;

namespace Benchmarks;

/// <summary>The usual ways of measuring.</summary>
internal static partial class Timing
{
    private const int ThreadCpuClock = 3; // CLOCK_THREAD_CPUTIME_ID

    /// <summary>The CPU time that this thread has used so far, which other processes don't lengthen.</summary>
    public static TimeSpan ThreadTime
    {
        get
        {
            _ = ReadClock(ThreadCpuClock, out var time);
            return TimeSpan.FromSeconds(time.Seconds) + TimeSpan.FromMicroseconds(time.Nanoseconds / 1000.0);
        }
    }

    /// <summary>Runs an action repeatedly after a warm-up, and returns its median time and what it allocates on this thread.</summary>
    public static (double Milliseconds, long Bytes) Median(Action action, int warmUpRuns = 200, int runs = 300)
    {
        for (var i = 0; i < warmUpRuns; i++)
            action();
        var times = new double[runs];
        var allocated = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < runs; i++)
        {
            var start = Stopwatch.GetTimestamp();
            action();
            times[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }
        allocated = GC.GetAllocatedBytesForCurrentThread() - allocated;
        Array.Sort(times);
        return (times[runs / 2], allocated / runs);
    }

    /// <summary>The CPU time that the main thread of a process has used so far.</summary>
    public static TimeSpan MainThreadTime(int processId)
    {
        var nanoseconds = File.ReadAllText($"/proc/{processId}/task/{processId}/schedstat").Split(' ')[0];
        return TimeSpan.FromTicks(long.Parse(nanoseconds, CultureInfo.InvariantCulture) / TimeSpan.NanosecondsPerTick);
    }

    /// <summary>Reports the median time of a steady frame of the present scene, and what it allocates.</summary>
    public static void ReportFrame(string what, double? goalMilliseconds)
    {
        // The runtime takes some hundred frames to find out which code runs often, and to optimise it.
        var (milliseconds, bytes) = Median(Frame.Run, warmUpRuns: 2000);
        Report.AtMost(what, milliseconds, "ms", goalMilliseconds);
        Report.AtMost("allocated by such a frame", bytes, "bytes", 0);
    }

    [LibraryImport("libc", EntryPoint = "clock_gettime")]
    private static partial int ReadClock(int clock, out ClockTime time);

    [StructLayout(LayoutKind.Sequential)]
    private readonly struct ClockTime
    {
        public readonly long Seconds;
        public readonly long Nanoseconds;
    }
}
