using System.Diagnostics;

namespace Engine;

/// <summary>The main-thread time that everything which loads in the background may use together in one frame.</summary>
public static class LoadBudget
{
    private const double MinSeconds = 0.002, MaxSeconds = 0.02;

    /// <summary>Slow frames load more, so that loading doesn't take many times as long with them.</summary>
    private const double ShareOfFrame = 0.06;

    /// <summary>
    /// For runs that are to repeat: each load takes as many frames as on an endlessly fast machine, and each frame as long as its loads.
    /// </summary>
    public static bool IsUnlimited { get; set; }

    private static long frame = -1;
    private static double used;

    /// <summary>Whether the rest has to wait for the next frame.</summary>
    public static bool IsSpent => !IsUnlimited && frame == Time.FrameCount && used >= Math.Clamp(ShareOfFrame * Time.UnscaledDeltaTime, MinSeconds, MaxSeconds);

    /// <summary>Does a small piece of work and counts its time.</summary>
    public static void Run(Action work)
    {
        if (frame != Time.FrameCount)
            (frame, used) = (Time.FrameCount, 0.0);
        var start = Stopwatch.GetTimestamp();
        work();
        used += Stopwatch.GetElapsedTime(start).TotalSeconds;
    }
}
