namespace Engine;

/// <summary>Raises an event when it is clicked, or submitted from the keyboard while it has the focus.</summary>
[ScriptType("Engine.UI.Button")]
public class Button : Selectable, IPointerClickHandler, ISubmitHandler
{
    [Saved("click"), ScriptMember]
    public WidgetEvent Click { get; private set; } = new();

    [ScriptMember]
    public virtual void OnPointerClick(PointerEventData data)
    {
        if (data.Button == PointerButton.Left)
            Press();
    }

    [ScriptMember]
    public virtual void OnSubmit(BaseEventData data) => Press();

    private void Press()
    {
        if (IsActiveAndEnabled && IsInteractable)
            Click.Invoke();
    }
}
