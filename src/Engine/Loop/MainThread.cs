using System.Collections.Concurrent;
using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>Queues actions from other threads to run on the main thread at the start of the next frame.</summary>
public static class MainThread
{
    private static readonly ConcurrentQueue<Action> Posted = new();

    /// <summary>What <see cref="Deliver"/> waits for.</summary>
    private static readonly Queue<(Task Work, Action Action)> Awaited = new();

    private static int id = Environment.CurrentManagedThreadId;

    public static bool IsCurrent => Environment.CurrentManagedThreadId == id;

    /// <summary>May be called from any thread.</summary>
    public static void Post(Action action) => Posted.Enqueue(action);

    /// <summary>Runs an action on the main thread, from which this is called, in the first frame after a worker's part of the work.</summary>
    internal static void PostAfter(Task work, Action action)
    {
        if (LoadBudget.IsUnlimited)
            Awaited.Enqueue((work, action));
        else
            work.ContinueWith(_ => Post(action), TaskScheduler.Default);
    }

    /// <summary>Logs a failed assertion when called from another thread: scenes and the UI are main-thread only.</summary>
    internal static void Check([CallerMemberName] string member = "")
    {
        if (!IsCurrent)
            Log.Assert(false, $"{member} was called outside the main thread, which alone may touch scenes and the UI; see MainThread.Post.");
    }

    /// <summary>Makes the calling thread the main one.</summary>
    internal static void Claim() => id = Environment.CurrentManagedThreadId;

    /// <summary>Runs the actions posted so far; those posted meanwhile wait for the next frame.</summary>
    internal static void Deliver()
    {
        while (Awaited.TryDequeue(out var next))
        {
            Task.WaitAny(next.Work);
            Post(next.Action);
        }
        for (var count = Posted.Count; count > 0 && Posted.TryDequeue(out var action); count--)
            action.Try();
    }
}
