using System.Diagnostics;

namespace Engine;

/// <summary>Where real time comes from.</summary>
public abstract class Clock
{
    /// <summary>Seconds since some fixed moment; never runs backwards.</summary>
    public abstract double Seconds { get; }

    /// <summary>Called at the start of each frame.</summary>
    public virtual void BeginFrame()
    {
    }
}

/// <summary>The computer's clock.</summary>
public sealed class SystemClock : Clock
{
    private readonly long start = Stopwatch.GetTimestamp();

    public override double Seconds => Stopwatch.GetElapsedTime(start).TotalSeconds;
}

/// <summary>A clock in which every frame takes equally long, so that a run repeats itself.</summary>
public sealed class SteadyClock(double frameTime) : Clock
{
    private double seconds;

    public override double Seconds => seconds;

    /// <summary>Lets time pass within a frame.</summary>
    public void Advance(double by) => seconds += by;

    public override void BeginFrame() => seconds += frameTime;
}
