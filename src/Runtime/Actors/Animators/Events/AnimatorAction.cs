/// <summary>A named event with a parameter, which a state behaviour raises.</summary>
[Saved]
public struct AnimatorAction
{
    public string? eventName;
    public string? eventParam;

    public readonly string EventName => eventName ?? "";

    public readonly string EventParam => eventParam ?? "";

    /// <summary>Raises the event on the dispatcher of the animator's object, if it has one.</summary>
    public readonly void TriggerAction(Animator animator, AnimatorStateInfo state) =>
        animator.OrNull()?.GetComponent<AnimatorEventDispatcher>().OrNull()?.DispatchEvent(EventName, EventParam, state);

    /// <summary>Ends the effects that the event would have stopped, since its state was cut off before it.</summary>
    public readonly void Skip(Animator animator) => animator.OrNull()?.GetComponent<ActorTriggers>().OrNull()?.SkipEvent(EventName);
}
