namespace Engine;

/// <summary>Does something when it is clicked, or when the enter key is pressed while it is selected.</summary>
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
