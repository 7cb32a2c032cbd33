using Scripting;

namespace Brennik;

using FrameListener = CallbackChain<Action>.Link;

/// <summary>
/// What a main-thread scheduler has to do in each frame. The order is fixed: frame listeners, tasks posted from any thread,
/// next-frame tasks, delayed tasks that are due. A listener or delayed task is dropped when its lifetime ends.
/// </summary>
/// <param name="name">The module that logs what fails; the pass then continues.</param>
/// <param name="dropsFailing">Whether a listener that has failed is never called again.</param>
public class TaskQueue(string name, bool dropsFailing = true)
{
    private readonly Action<Exception> report = LogSystem.GetLogger(name).LogError;
    private readonly CallbackChain<Action> frameTasks = new();
    private readonly List<Task> postTasks = [];
    private readonly List<Task> nextFrameTasks = [];
    private readonly List<Task> delayTasks = [];
    private readonly List<Task> executing = [];

    /// <summary>Calls the action in every frame until its handle is removed.</summary>
    public FrameListener AddFrameListener(Action action, Lifetime? lifetime = null) => frameTasks.Add(action, lifetime ?? Lifetime.Game);

    /// <summary>Does nothing if the listener has already gone.</summary>
    public void RemoveFrameListener(FrameListener? handle) => frameTasks.Remove(handle);

    /// <summary>Runs the action in the next pass. The only operation that other threads may call.</summary>
    public void PostTask(Action action)
    {
        lock (postTasks)
        {
            postTasks.Add(new Task(action, Lifetime.Program));
        }
    }

    public void Delay(Action action, Lifetime? lifetime = null) => nextFrameTasks.Add(new Task(action, lifetime ?? Lifetime.Game));

    /// <summary>Runs the action in the first pass after that many seconds of real time.</summary>
    public void Delay(Action action, float seconds, Lifetime? lifetime = null) =>
        delayTasks.Add(new Task(action, lifetime ?? Lifetime.Game, Time.RealNow + seconds));

    /// <summary>Runs once per frame.</summary>
    public void Update()
    {
        foreach (var listener in frameTasks)
        {
            if (listener.Callback.Try(report) is not null && dropsFailing)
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

        // A task may clear the queue, which ends the pass.
        for (var i = 0; i < executing.Count; i++)
        {
            if (!executing[i].Lifetime.HasEnded)
                executing[i].Action.Try(report);
        }
        executing.Clear();
    }

    public void Clear() => Drop(static _ => true);

    /// <summary>Drops what scripts have added. The program's own listeners stay: without them no asset would load any more.</summary>
    public void ClearScripts() => Drop(static action => action.Target is ScriptReference);

    private void Drop(Predicate<Action> isDropped)
    {
        foreach (var listener in frameTasks)
        {
            if (isDropped(listener.Callback))
                frameTasks.Remove(listener);
        }
        lock (postTasks)
        {
            postTasks.RemoveAll(task => isDropped(task.Action));
        }
        nextFrameTasks.RemoveAll(task => isDropped(task.Action));
        delayTasks.RemoveAll(task => isDropped(task.Action));
        // A running pass goes on through this list, so it keeps its length.
        for (var i = 0; i < executing.Count; i++)
        {
            if (isDropped(executing[i].Action))
                executing[i] = new Task(static () => { }, Lifetime.Program);
        }
    }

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
                executing.Add(delayTasks[i]);
            else if (!delayTasks[i].Lifetime.HasEnded)
                delayTasks[kept++] = delayTasks[i];
        }
        delayTasks.RemoveRange(kept, delayTasks.Count - kept);
    }

    /// <param name="Action">What to run.</param>
    /// <param name="Lifetime">Until when it is wanted.</param>
    /// <param name="Time">When a delayed task is due, in unscaled seconds since the start of the program.</param>
    private readonly record struct Task(Action Action, Lifetime Lifetime, float Time = 0f);
}
