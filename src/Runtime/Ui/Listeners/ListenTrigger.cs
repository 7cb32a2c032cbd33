/// <summary>Calls a script function when another 2D collider enters the trigger collider on its object.</summary>
[ScriptType]
public sealed class ListenTrigger : Behaviour, ITrigger2DHandler
{
    [NotSaved, ScriptMember] public TriggerEnterDelegate? triggerenter;

    /// <summary>Receives the object that has entered.</summary>
    [ScriptType("ListenTrigger.TriggerEnterDelegate")]
    public delegate void TriggerEnterDelegate(GameObject other);

    public void OnTriggerEnter2D(Collider2D other) => Events.CallEach(triggerenter, other.GameObject, static (listener, value) => listener(value));
}
