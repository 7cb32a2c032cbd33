namespace Brennik;

/// <summary>Passes pointer releases on to the object beneath.</summary>
public sealed class PassPointerUpEvent : PassEvent, IPointerUpHandler
{
    public void OnPointerUp(PointerEventData data) => Pass(UiEvent.PointerUp, data);
}
