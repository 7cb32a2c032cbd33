using System.Collections;

namespace Brennik;

using FrameListener = CallbackChain<Action>.Link;

/// <summary>
/// The hub for work on the main thread: frame listeners, tasks from other threads, delayed tasks and coroutines. All of it
/// waits until the scheduler's game object exists, so the host asks for <see cref="Instance"/> at start.
/// </summary>
[ScriptType(MessageName = "Brennik.Scheduler")]
[CallbackOrder(FrameOrder.Scheduler)]
public sealed class Scheduler : Behaviour
{
    private static readonly Logger Logger = LogSystem.GetLogger("Scheduler");
    private static readonly TaskQueue Tasks = new(Logger.LogError, dropsFailing: true);

    private static Scheduler? instance;

    /// <summary>The scheduler's component; created on demand.</summary>
    public static Scheduler Instance
    {
        get
        {
            if (instance == null)
                instance = new GameObject("Scheduler").AddComponent<Scheduler>();
            return instance;
        }
    }

    /// <summary>Calls the action in every frame until its handle is removed or it throws.</summary>
    [ScriptMember]
    public static FrameListener AddFrameListener(Action action) => Tasks.AddFrameListener(action);

    /// <summary>Does nothing if the listener was already removed.</summary>
    [ScriptMember]
    public static void RemoveFrameListener(FrameListener? handle) => Tasks.RemoveFrameListener(handle);

    /// <summary>Runs the action on the main thread; may be called from any.</summary>
    [ScriptMember]
    public static void PostTask(Action action) => Tasks.PostTask(action);

    /// <summary>Runs the action after all frame listeners: in this frame if a listener asks for it, else in the next.</summary>
    [ScriptMember]
    public static void Delay(Action action) => Tasks.Delay(action);

    /// <summary>Runs the action after some seconds of real time.</summary>
    [ScriptMember]
    public static void Delay(Action action, float seconds) => Tasks.Delay(action, seconds);

    [ScriptMember]
    public static Routine RunCoroutine(IEnumerator routine) => Instance.StartRoutine(routine);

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

    protected override void OnCreate()
    {
        GameObject.KeepAcrossScenes();
        if (instance == null)
            instance = this;
    }

    protected override void OnFrame()
    {
        if (instance == this)
            Tasks.Run();
    }

    protected override void OnDestroy()
    {
        if (instance == this)
            Clear();
    }
}
