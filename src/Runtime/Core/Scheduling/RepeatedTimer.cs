namespace Brennik;

/// <summary>Runs a task repeatedly, at most once a frame, until it is disposed.</summary>
public sealed class RepeatedTimer : IDisposable, IHandle
{
    private static readonly Action<Exception> Report = LogSystem.GetLogger("RepeatedTimer").LogError;

    private readonly Action task;
    private readonly CallbackChain<Action>.Link updateHandle;
    private double leftTime;

    private RepeatedTimer(float delay, float interval, Action task, Lifetime? lifetime)
    {
        leftTime = delay;
        RepeatTime = interval;
        this.task = task;
        updateHandle = Scheduler.AddFrameListener(Update, lifetime);
    }

    /// <summary>How fast the timer's time runs against game time; 0 pauses it.</summary>
    public float Speed { get; set; } = 1f;

    /// <summary>Seconds until the next run.</summary>
    public float LeftTime => (float)leftTime;

    /// <summary>Seconds from one run to the next.</summary>
    public float RepeatTime { get; }

    public static RepeatedTimer Repeat(float interval, Action task, Lifetime? lifetime = null) => new(interval, interval, task, lifetime);

    /// <param name="delay">Seconds until the first run.</param>
    /// <param name="interval">Seconds between all others.</param>
    /// <param name="task">What to run.</param>
    public static RepeatedTimer Repeat(float delay, float interval, Action task, Lifetime? lifetime = null) => new(delay, interval, task, lifetime);

    public void Dispose() => Scheduler.RemoveFrameListener(updateHandle);

    private void Update()
    {
        leftTime -= Time.DeltaTime * Speed;
        if (leftTime > 0.0)
            return;
        task.Try(Report);
        leftTime = RepeatTime;
    }
}
