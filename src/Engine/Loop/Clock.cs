using System.Diagnostics;

namespace Engine;

/// <summary>The source of real time.</summary>
public abstract class Clock
{
    /// <summary>Seconds since some fixed moment; never runs backwards.</summary>
    public abstract double Seconds { get; }

    /// <summary>Called at the start of each frame.</summary>
    public virtual void BeginFrame()
    {
    }
}

/// <summary>The system's monotonic clock.</summary>
public sealed class SystemClock : Clock
{
    private readonly long start = Stopwatch.GetTimestamp();

    public override double Seconds => Stopwatch.GetElapsedTime(start).TotalSeconds;
}

/// <summary>A clock with a fixed frame duration, for deterministic runs.</summary>
public sealed class FixedStepClock(double frameTime) : Clock
{
    private double seconds;

    public override double Seconds => seconds;

    /// <summary>Advances the time within a frame.</summary>
    public void Advance(double by) => seconds += by;

    public override void BeginFrame() => seconds += frameTime;
}
