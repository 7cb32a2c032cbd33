using Scripting;

namespace Brennik;

using FrameListener = CallbackChain<Action>.Link;

/// <summary>
/// What a main-thread scheduler has to do in each frame. The order is fixed: frame listeners, tasks posted from any thread,
/// next-frame tasks, delayed tasks that are due. A listener or delayed task ends with the use of its object, or else with the game.
/// </summary>
/// <param name="name">The module that logs what fails; the pass then continues.</param>
/// <param name="dropsFailing">Whether a listener that has failed is never called again.</param>
public class TaskQueue(string name, bool dropsFailing = true)
{
    private readonly Logger logger = LogSystem.GetLogger(name);
    private readonly CallbackChain<Action> frameTasks = new();
    private readonly List<Task> postTasks = [];
    private readonly List<Task> nextFrameTasks = [];
    private readonly List<Task> delayTasks = [];
    private readonly List<Task> executing = [];

    /// <summary>Calls the action in every frame until its handle is removed.</summary>
    public FrameListener AddFrameListener(Action action) => AddFrameListener(action, Lifetime.Of(action));

    public FrameListener AddFrameListener(Action action, Lifetime lifetime) => frameTasks.Add(action, lifetime);

    /// <summary>Does nothing if the listener has already gone.</summary>
    public void RemoveFrameListener(FrameListener? handle) => frameTasks.Remove(handle);

    /// <summary>Runs the action in the next pass. The only operation that other threads may call.</summary>
    public void PostTask(Action action)
    {
        lock (postTasks)
        {
            postTasks.Add(new Task(action));
        }
    }

    public void Delay(Action action) => nextFrameTasks.Add(new Task(action, Lifetime.Of(action)));

    /// <summary>Runs the action in the first pass after that many seconds of real time.</summary>
    public void Delay(Action action, float seconds) => delayTasks.Add(new Task(action, Lifetime.Of(action), Time.RealNow + seconds));

    /// <summary>Runs once per frame.</summary>
    public void Update()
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

        // A task may clear the queue, which ends the pass.
        for (var i = 0; i < executing.Count; i++)
        {
            if (!executing[i].Lifetime.HasEnded)
                Try(executing[i].Action);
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
                executing[i] = new Task(static () => { });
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
            if (e is not IListenerEnded)
                logger.LogError(e);
            return false;
        }
    }

    /// <param name="Action">What to run.</param>
    /// <param name="Lifetime">Until when it is wanted.</param>
    /// <param name="Time">When a delayed task is due, in unscaled seconds since the start of the program.</param>
    private readonly record struct Task(Action Action, Lifetime Lifetime = default, float Time = 0f);
}
