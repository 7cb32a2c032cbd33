using System.Diagnostics;

namespace Brennik;

/// <summary>Reads a stopwatch for code that counts in 32-bit integers.</summary>
public static class StopWatchExtensions
{
    /// <summary>Saturates after about 25 days.</summary>
    public static int GetElapsedMilliseconds(this Stopwatch stopwatch) => int.CreateSaturating(stopwatch.ElapsedMilliseconds);
}
