using System.Diagnostics;

namespace Engine;

/// <summary>Measures how long a named part of a frame takes the processor.</summary>
public sealed class ProfilingSampler(string name)
{
    private long start;

    public string Name { get; } = name;

    /// <summary>Length of the last run.</summary>
    public double Milliseconds { get; private set; }

    public void Begin() => start = Stopwatch.GetTimestamp();

    public void End() => Milliseconds = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
}
