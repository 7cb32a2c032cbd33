/// <summary>Something that can be tapped: one listener for any number of <see cref="Clickable"/> colliders.</summary>
[ScriptType]
public sealed class ClickableObject : Behaviour
{
    private readonly LinkedList<Clickable> clickables = [];
    private bool clickable = true;
    [OutlivesUse] private Action? clickListener;

    [ScriptMember] public void SetClickListener(Action? listener) => clickListener = listener;

    /// <summary>Enables or disables all its colliders.</summary>
    [ScriptMember]
    public void SetClickable(bool enabled)
    {
        clickable = enabled;
        foreach (var part in clickables)
            part.SetClickable(enabled);
    }

    public LinkedListNode<Clickable> AddClickable(Clickable clickable)
    {
        clickable.SetClickable(this.clickable);
        return clickables.AddLast(clickable);
    }

    public void RemoveClickable(LinkedListNode<Clickable> node)
    {
        if (node.List == clickables)
            clickables.Remove(node);
    }

    public void TriggerClick() => clickListener.Raise();
}
