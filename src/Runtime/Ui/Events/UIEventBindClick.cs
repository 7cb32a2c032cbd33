namespace Brennik;

/// <summary>Raises an event when its object is clicked, or submitted from the keyboard.</summary>
[ScriptOpen]
public sealed class UIEventBindClick : UIEventBindPointer, IPointerClickHandler, ISubmitHandler
{
    public void OnPointerClick(PointerEventData data) => Raise();

    public void OnSubmit(BaseEventData data) => Raise();
}
