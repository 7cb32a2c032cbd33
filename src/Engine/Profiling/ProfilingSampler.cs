using System.Diagnostics;

namespace Engine;

/// <summary>Measures the CPU time of a named section of a frame.</summary>
public sealed class ProfilingSampler(string name)
{
    private long start;

    public string Name { get; } = name;

    /// <summary>Duration of the last measurement.</summary>
    public double Milliseconds { get; private set; }

    public void Begin() => start = Stopwatch.GetTimestamp();

    public void End() => Milliseconds = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
}
