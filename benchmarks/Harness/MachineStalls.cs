using System.Diagnostics;

namespace Benchmarks;

/// <summary>Notes when the whole machine stands still, as a virtual one does while its host saves or moves it. No program can help that.</summary>
internal sealed class MachineStalls : IDisposable
{
    private static readonly TimeSpan Shortest = TimeSpan.FromSeconds(0.2);

    private readonly List<(double Start, double End)> stalls = [];
    private readonly Thread thread;
    private volatile bool isEnding;

    public MachineStalls()
    {
        thread = new Thread(Watch) { IsBackground = true, Priority = ThreadPriority.Highest };
        thread.Start();
    }

    /// <summary>Whether the machine stood still at some time between two readings of the monotonic clock, in seconds.</summary>
    public bool Overlap(double start, double end)
    {
        lock (stalls)
            return stalls.Exists(stall => stall.Start < end && stall.End > start);
    }

    public void Dispose()
    {
        isEnding = true;
        thread.Join();
    }

    private void Watch()
    {
        for (var last = Stopwatch.GetTimestamp(); !isEnding;)
        {
            Thread.Sleep(1);
            var now = Stopwatch.GetTimestamp();
            if (Stopwatch.GetElapsedTime(last, now) > Shortest)
            {
                lock (stalls)
                    stalls.Add((Seconds(last), Seconds(now)));
            }
            last = now;
        }
    }

    private static double Seconds(long timestamp) => (double)timestamp / Stopwatch.Frequency;
}
