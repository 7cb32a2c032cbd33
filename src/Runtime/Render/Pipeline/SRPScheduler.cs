using System.Collections;
using Brennik;

namespace SrpEngine;

using FrameListener = CallbackChain<Action>.Link;

/// <summary>
/// The render engine's own main-thread scheduler: frame listeners, delayed tasks, and tasks posted from other threads, such as
/// the network's. Works only while the render engine runs.
/// </summary>
[OutlivesRestart]
public sealed class SRPScheduler : IRenderModule
{
    private static SRPScheduler? impl;

    private readonly TaskQueue tasks = new(Report, dropsFailing: false);
    private bool isInitialized;

    private SRPScheduler()
    {
    }

    public static SRPScheduler Instance
    {
        get
        {
            if (impl is null)
            {
                impl = new SRPScheduler();
                impl.Initialize();
            }
            return impl;
        }
    }

    public void Initialize() => isInitialized = true;

    /// <summary>Drops all listeners and all work that waits, and stops all routines; usable again afterwards.</summary>
    public void Dispose()
    {
        if (!isInitialized)
            return;
        isInitialized = false;
        SRPEngine.ExecuteStopAllCoroutines();
        tasks.Clear();
    }

    /// <summary>Calls the action in every frame, also after it has thrown, until its handle is removed.</summary>
    public FrameListener AddFrameListener(Action action) => tasks.AddFrameListener(action);

    /// <exception cref="InvalidOperationException">The listener has already gone.</exception>
    public void RemoveFrameListener(FrameListener handle)
    {
        if (!tasks.RemoveFrameListener(handle))
            throw new InvalidOperationException("This frame listener was already removed.");
    }

    /// <summary>Runs the action on the main thread; may be called from any.</summary>
    public void PostTask(Action task) => tasks.PostTask(task);

    public void Delay(Action task) => tasks.Delay(task);

    /// <summary>Runs the action after some seconds of real time.</summary>
    public void Delay(Action task, float time) => tasks.Delay(task, time);

    /// <returns>The running routine; null while the render engine has no host.</returns>
    public Routine? RunCoroutine(IEnumerator routine) => SRPEngine.ExecuteStartCoroutine(routine);

    public void StopShcCoroutine(Routine routine) => SRPEngine.ExecuteStopCoroutine(routine);

    /// <summary>Does the work of one frame.</summary>
    public void Update() => tasks.Run();

    private static void Report(Exception e)
    {
        if (e is not IListenerEnded)
            Log.Error(e.ToString());
    }
}
