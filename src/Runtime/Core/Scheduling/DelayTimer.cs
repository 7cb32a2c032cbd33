namespace Brennik;

/// <summary>Runs a task once, after some seconds of game time.</summary>
public sealed class DelayTimer : IDisposable, IHandle
{
    private static readonly Action<Exception> Report = LogSystem.GetLogger("DelayTimer").LogError;

    private readonly Action task;
    private readonly CallbackChain<Action>.Link updateHandle;
    private double leftTime;

    private DelayTimer(float delay, Action task, Lifetime? lifetime)
    {
        leftTime = delay;
        this.task = task;
        updateHandle = Scheduler.AddFrameListener(Update, lifetime);
    }

    public static DelayTimer Delay(float delay, Action task, Lifetime? lifetime = null) => new(delay, task, lifetime);

    /// <summary>Stops the timer; nothing happens if it has run already.</summary>
    public void Dispose() => Scheduler.RemoveFrameListener(updateHandle);

    private void Update()
    {
        leftTime -= Time.DeltaTime;
        if (leftTime > 0.0)
            return;
        Dispose();
        task.Try(Report);
    }
}
