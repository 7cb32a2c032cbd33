using Scripting;

namespace Brennik;

using FrameListener = CallbackChain<Action>.Link;

/// <summary>
/// What a main-thread scheduler has to do in each frame. The order is fixed: frame listeners, tasks posted from any thread,
/// next-frame tasks, delayed tasks that are due.
/// </summary>
/// <param name="onFailure">Receives the exception of a listener or task; the pass then continues.</param>
/// <param name="dropsFailing">Whether a listener that has failed is never called again.</param>
public sealed class TaskQueue(Action<Exception> onFailure, bool dropsFailing)
{
    private readonly CallbackChain<Action> frameTasks = new();
    private readonly List<Action> postTasks = [];
    private readonly List<Action> nextFrameTasks = [];
    private readonly List<DelayTime> delayTasks = [];
    private readonly List<Action> executing = [];

    public FrameListener AddFrameListener(Action action) => frameTasks.Add(action);

    /// <returns>False if the listener was already removed.</returns>
    public bool RemoveFrameListener(FrameListener? handle) => frameTasks.Remove(handle);

    /// <summary>Runs the action in the next pass. The only operation that other threads may call.</summary>
    public void PostTask(Action action)
    {
        lock (postTasks)
        {
            postTasks.Add(action);
        }
    }

    public void Delay(Action action) => nextFrameTasks.Add(action);

    /// <summary>Runs the action in the first pass after that many seconds of real time.</summary>
    public void Delay(Action action, float seconds) => delayTasks.Add(new DelayTime(Time.RealNow + seconds, action));

    /// <summary>Runs once per frame.</summary>
    public void Run()
    {
        foreach (var listener in frameTasks)
        {
            if (!Try(listener.Callback) && dropsFailing)
                frameTasks.Remove(listener);
        }
        lock (postTasks)
        {
            executing.AddRange(postTasks);
            postTasks.Clear();
        }
        executing.AddRange(nextFrameTasks);
        nextFrameTasks.Clear();
        CollectDue();
        try
        {
            // A task may clear the queue, which ends the pass.
            for (var i = 0; i < executing.Count; i++)
                Try(executing[i]);
        }
        finally
        {
            executing.Clear();
        }
    }

    public void Clear()
    {
        frameTasks.Clear();
        lock (postTasks)
        {
            postTasks.Clear();
        }
        nextFrameTasks.Clear();
        delayTasks.Clear();
        executing.Clear();
    }

    /// <summary>Drops what scripts have added. The program's own listeners stay: without them no asset would load any more.</summary>
    public void ClearScripts()
    {
        foreach (var listener in frameTasks)
        {
            if (IsOfScript(listener.Callback))
                frameTasks.Remove(listener);
        }
        lock (postTasks)
        {
            postTasks.RemoveAll(IsOfScript);
        }
        nextFrameTasks.RemoveAll(IsOfScript);
        delayTasks.RemoveAll(static task => IsOfScript(task.Task));
        // A running pass goes on through this list, so it keeps its length.
        for (var i = 0; i < executing.Count; i++)
        {
            if (IsOfScript(executing[i]))
                executing[i] = static () => { };
        }
    }

    private static bool IsOfScript(Action action) => action.Target is ScriptReference;

    /// <summary>Due tasks run in the order in which they were delayed, not in that of their times.</summary>
    private void CollectDue()
    {
        if (delayTasks.Count == 0)
            return;
        var now = Time.RealNow;
        var kept = 0;
        for (var i = 0; i < delayTasks.Count; i++)
        {
            if (delayTasks[i].Time <= now)
                executing.Add(delayTasks[i].Task);
            else
                delayTasks[kept++] = delayTasks[i];
        }
        delayTasks.RemoveRange(kept, delayTasks.Count - kept);
    }

    private bool Try(Action action)
    {
        // The callback belongs to a Lua state that was closed, for example by a restart.
        if (action.Target is ScriptReference { IsAlive: false })
            return false;
        try
        {
            action();
            return true;
        }
        catch (Exception e)
        {
            onFailure(e);
            return false;
        }
    }

    /// <param name="Time">When the task is due, in unscaled seconds since the start of the program.</param>
    /// <param name="Task">The action to run.</param>
    private readonly record struct DelayTime(float Time, Action Task);
}
