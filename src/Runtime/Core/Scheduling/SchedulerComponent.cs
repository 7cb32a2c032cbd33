using System.Collections;

namespace Brennik;

using FrameListener = CallbackChain<Action>.Link;

/// <summary>A <see cref="TaskQueue"/> that runs in the frame callback of its own object, of which there is one. Until that exists everything waits.</summary>
public abstract class SchedulerComponent<T> : Behaviour where T : SchedulerComponent<T>
{
    private static T? instance;

    /// <summary>The scheduler's component; created on demand.</summary>
    public static T Instance
    {
        get
        {
            if (instance == null)
                instance = new GameObject("Scheduler").AddComponent<T>();
            return instance;
        }
    }

    private protected static TaskQueue Tasks { get; } = new(typeof(T).Name);

    /// <summary>Calls the action in every frame until its handle is removed or it throws.</summary>
    [ScriptMember]
    public static FrameListener AddFrameListener(Action action, Lifetime? lifetime = null) => Tasks.AddFrameListener(action, lifetime);

    /// <summary>Does nothing if the listener was already removed.</summary>
    [ScriptMember]
    public static void RemoveFrameListener(FrameListener? handle) => Tasks.RemoveFrameListener(handle);

    /// <summary>Runs the action on the main thread; may be called from any.</summary>
    [ScriptMember]
    public static void PostTask(Action action) => Tasks.PostTask(action);

    /// <summary>Runs the action after all frame listeners: in this frame if a listener asks for it, else in the next.</summary>
    [ScriptMember]
    public static void Delay(Action action, Lifetime? lifetime = null) => Tasks.Delay(action, lifetime);

    /// <summary>Runs the action after some seconds of real time.</summary>
    [ScriptMember]
    public static void Delay(Action action, float seconds, Lifetime? lifetime = null) => Tasks.Delay(action, seconds, lifetime);

    [ScriptMember]
    public static Routine RunCoroutine(IEnumerator routine) => Instance.StartRoutine(routine);

    protected override void OnCreate()
    {
        GameObject.KeepAcrossScenes();
        if (instance == null)
            instance = (T)this;
    }

    protected override void OnFrame()
    {
        if (instance == this)
            Tasks.Update();
    }

    protected override void OnDestroy()
    {
        if (instance == this)
            Tasks.Clear();
    }
}
