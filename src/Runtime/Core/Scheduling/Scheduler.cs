using System.Collections;

namespace Brennik;

/// <summary>
/// The hub for work on the main thread: frame listeners, tasks from other threads, delayed tasks and coroutines. All of it
/// waits until the scheduler's game object exists, so the host asks for its instance at start.
/// </summary>
[ScriptType(MessageName = "Brennik.Scheduler")]
[CallbackOrder(FrameOrder.Scheduler)]
public sealed class Scheduler : SchedulerComponent<Scheduler>
{
    /// <summary>Runs a script's iterator: it resumes when its last wait instruction completes, or in the next frame; nil ends it.</summary>
    [ScriptMember]
    public static Routine RunCoroutine(Func<object?> next)
    {
        return RunCoroutine(Steps());

        IEnumerator Steps()
        {
            while (next() is { } wait)
                yield return wait;
        }
    }

    [ScriptMember]
    public static void StopShcCoroutine(Routine? routine) => Instance.StopRoutine(routine);

    /// <summary>Drops all listeners and all pending tasks.</summary>
    public static void Clear() => Tasks.Clear();

    /// <summary>Drops all listeners and pending tasks that scripts have added.</summary>
    [ScriptMember("Clear")]
    public static void ClearScripts() => Tasks.ClearScripts();
}
