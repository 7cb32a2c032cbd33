using System.Collections;
using Brennik;

/// <summary>An action that an actor performs when its animator raises a named event.</summary>
public abstract class ActorTriggerBase
{
    private SignalHandle? signalHandle;
    private Transform? transform;
    private IActorTarget? target;

    [Saved("eventName")] public string EventName { get; init; } = "";

    /// <summary>A label for authors.</summary>
    [Saved("btnName")] public string BtnName { get; init; } = "";

    /// <summary>Seconds of game time between the event and the action.</summary>
    [Saved("delay")] public float Delay { get; init; }

    /// <summary>A disabled trigger ignores its events, and undoes what it is doing to the whole game.</summary>
    [Saved("enabled")]
    public bool Enalbed
    {
        get;
        set
        {
            field = value;
            if (!value)
                Reset();
        }
    } = true;

    public ActorTriggers? ActorTriggers { get; private set; }

    public GameObject? Actor => transform.OrNull()?.GameObject;

    /// <summary>Only a trigger that gets its frame updates may start something that it has to end again.</summary>
    protected bool IsUpdated => Enalbed && ActorTriggers != null && ActorTriggers.IsActiveAndEnabled;

    public virtual void Init(ActorTriggers actorTriggers, AnimatorEventDispatcher dispatcher, IActorTarget target)
    {
        ActorTriggers = actorTriggers;
        transform = dispatcher.Transform;
        this.target = target;
        signalHandle = dispatcher.ListenEvent(EventName, OnAnimatorEvent);
    }

    public virtual void Destroy()
    {
        signalHandle?.Dispose();
        signalHandle = null;
    }

    public virtual void Update()
    {
        if (Enalbed)
            UpdateTrigger();
    }

    /// <summary>Ends a running change of global state, such as the time scale, that this trigger has made.</summary>
    public virtual void Reset()
    {
    }

    /// <summary>The work of each frame.</summary>
    protected virtual void UpdateTrigger()
    {
    }

    /// <param name="source">The actor's root.</param>
    /// <param name="target">The actor's target at the time of the event.</param>
    /// <param name="state">The animator state that raised the event.</param>
    protected abstract void OnEventTriggered(Transform source, Transform? target, AnimatorStateInfo state);

    private void OnAnimatorEvent(string param, AnimatorStateInfo state)
    {
        if (!Enalbed || transform == null)
            return;
        if (Delay <= 0f)
            OnEventTriggered(transform, target?.Target, state);
        else
            Scheduler.RunCoroutine(DelayTrigger(transform, target?.Target, state));
    }

    private IEnumerator DelayTrigger(Transform source, Transform? targetAtEvent, AnimatorStateInfo state)
    {
        var (actor, foe) = (new PooledReference<Transform>(source), new PooledReference<Transform>(targetAtEvent));
        yield return new WaitSeconds(Delay);
        if (actor.Target is { GameObject.ActiveInHierarchy: true } active)
            OnEventTriggered(active, foe.Target, state);
    }
}
