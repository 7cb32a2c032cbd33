namespace Brennik;

/// <summary>The base of event binds that raise one event without arguments, unless the control on their object is not interactable.</summary>
public abstract class UIEventBindPointer : UIEventBind
{
    [Saved, EventName] internal string? eventName;

    private Selectable? selectable;

    private Signal? ClickSignal => FindEvent(eventName);

    protected override void OnCreate()
    {
        base.OnCreate();
        selectable = GetComponent<Selectable>();
    }

    private protected void Raise()
    {
        if (selectable == null || selectable.IsInteractable)
            ClickSignal?.Invoke();
    }
}
