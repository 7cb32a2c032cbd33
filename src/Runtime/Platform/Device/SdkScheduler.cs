using System.Collections;

namespace Brennik;

using FrameListener = CallbackChain<Action>.Link;

/// <summary>
/// Brings what the phone's Java side reports to the main thread. The program makes the one that works before its first scene;
/// others stay idle.
/// </summary>
[CallbackOrder(FrameOrder.SdkScheduler)]
public sealed class SdkScheduler : Behaviour
{
    private static readonly TaskQueue Tasks = new(static e => Log.Exception(e), dropsFailing: true);

    private static SdkScheduler? instance;

    /// <summary>The scheduler's component; made when there is none.</summary>
    public static SdkScheduler Instance
    {
        get
        {
            if (instance == null)
                instance = new GameObject("Scheduler").AddComponent<SdkScheduler>();
            return instance;
        }
    }

    /// <summary>Calls the action in every frame until its handle is removed or it throws.</summary>
    public static FrameListener AddFrameListener(Action action) => Tasks.AddFrameListener(action);

    public static void RemoveFrameListener(FrameListener handle) => Tasks.RemoveFrameListener(handle);

    /// <summary>Runs the action on the main thread; may be called from any.</summary>
    public static void PostTask(Action action) => Tasks.PostTask(action);

    public static void Delay(Action action) => Tasks.Delay(action);

    /// <summary>Runs the action after some seconds of real time.</summary>
    public static void Delay(Action action, float time) => Tasks.Delay(action, time);

    public static Routine RunCoroutine(IEnumerator routine) => Instance.StartRoutine(routine);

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
            Tasks.Clear();
    }
}
