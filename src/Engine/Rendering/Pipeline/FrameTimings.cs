using System.Diagnostics;
using Silk.NET.OpenGL;

namespace Engine;

/// <summary>Measures frames. The device answers some frames later, so a measurement never waits for it.</summary>
public static class FrameTimings
{
    private const int MostPending = 8;
    private const int Kept = 8;

    private static readonly Queue<Pending> Waiting = new();
    private static readonly Stack<(uint Begin, uint End)> FreeQueries = new();
    private static readonly FrameTiming[] Known = new FrameTiming[Kept];
    private static int knownCount;
    private static (uint Begin, uint End) current;
    private static long frameStart;

    private readonly record struct Pending(uint Begin, uint End, double CpuMilliseconds);

    /// <summary>Writes the latest measurements, the last frame's first, and answers how many there were.</summary>
    public static int GetLatest(Span<FrameTiming> timings)
    {
        var count = Math.Min(timings.Length, knownCount);
        Known.AsSpan(0, count).CopyTo(timings);
        return count;
    }

    internal static void BeginFrame() => frameStart = Stopwatch.GetTimestamp();

    internal static void BeginDrawing()
    {
        Collect();
        if (Waiting.Count == MostPending)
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
            Known.AsSpan(0, Kept - 1).CopyTo(Known.AsSpan(1));
            Known[0] = new FrameTiming(frame.CpuMilliseconds, (end - begin) / 1e6);
            knownCount = Math.Min(knownCount + 1, Kept);
        }
    }
}
