using System.Collections.Concurrent;
using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>Brings the results of other threads to the main one, where they become visible at the start of the next frame.</summary>
public static class MainThread
{
    private static readonly ConcurrentQueue<Action> Arrived = new();
    private static int id = Environment.CurrentManagedThreadId;

    public static bool IsCurrent => Environment.CurrentManagedThreadId == id;

    /// <summary>May be called from any thread.</summary>
    public static void Post(Action action) => Arrived.Enqueue(action);

    /// <summary>A failed check in the log if any other thread calls: scenes and the UI belong to the main one.</summary>
    internal static void Check([CallerMemberName] string member = "")
    {
        if (!IsCurrent)
            Log.Assert(false, $"{member} was called outside the main thread, which alone may touch scenes and the UI; see MainThread.Post.");
    }

    /// <summary>Makes the calling thread the main one.</summary>
    internal static void Claim() => id = Environment.CurrentManagedThreadId;

    /// <summary>Runs what has arrived so far; what arrives meanwhile waits for the next frame.</summary>
    internal static void Deliver()
    {
        for (var count = Arrived.Count; count > 0 && Arrived.TryDequeue(out var action); count--)
        {
            try
            {
                action();
            }
            catch (Exception e)
            {
                Log.Exception(e);
            }
        }
    }
}
