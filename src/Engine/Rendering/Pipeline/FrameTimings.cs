using System.Diagnostics;
using Silk.NET.OpenGL;

namespace Engine;

/// <summary>Measures frames. GPU timer queries are read some frames later, so measuring never stalls.</summary>
public static class FrameTimings
{
    private const int MaxPendingFrames = 8;
    private const int HistoryLength = 8;

    private static readonly Queue<Pending> Waiting = new();
    private static readonly Stack<(uint Begin, uint End)> FreeQueries = new();
    private static readonly FrameTiming[] History = new FrameTiming[HistoryLength];
    private static int historyCount;
    private static (uint Begin, uint End) current;
    private static long frameStart;

    private readonly record struct Pending(uint Begin, uint End, double CpuMilliseconds);

    /// <summary>Writes the latest measurements, the last frame's first, and returns how many there were.</summary>
    public static int GetLatest(Span<FrameTiming> timings)
    {
        var count = Math.Min(timings.Length, historyCount);
        History.AsSpan(0, count).CopyTo(timings);
        return count;
    }

    internal static void BeginFrame() => frameStart = Stopwatch.GetTimestamp();

    internal static void BeginDrawing()
    {
        Collect();
        if (Waiting.Count == MaxPendingFrames)
            return;
        var gl = GraphicsDevice.Gl;
        if (!FreeQueries.TryPop(out current))
            current = (gl.GenQuery(), gl.GenQuery());
        gl.QueryCounter(current.Begin, QueryCounterTarget.Timestamp);
    }

    internal static void EndDrawing()
    {
        if (current == default)
            return;
        GraphicsDevice.Gl.QueryCounter(current.End, QueryCounterTarget.Timestamp);
        Waiting.Enqueue(new Pending(current.Begin, current.End, Stopwatch.GetElapsedTime(frameStart).TotalMilliseconds));
        current = default;
    }

    private static void Collect()
    {
        var gl = GraphicsDevice.Gl;
        while (Waiting.TryPeek(out var frame))
        {
            gl.GetQueryObject(frame.End, QueryObjectParameterName.ResultAvailable, out int isReady);
            if (isReady == 0)
                return;
            Waiting.Dequeue();
            gl.GetQueryObject(frame.Begin, QueryObjectParameterName.Result, out ulong begin);
            gl.GetQueryObject(frame.End, QueryObjectParameterName.Result, out ulong end);
            FreeQueries.Push((frame.Begin, frame.End));
            History.AsSpan(0, HistoryLength - 1).CopyTo(History.AsSpan(1));
            History[0] = new FrameTiming(frame.CpuMilliseconds, (end - begin) / 1e6);
            historyCount = Math.Min(historyCount + 1, HistoryLength);
        }
    }
}
