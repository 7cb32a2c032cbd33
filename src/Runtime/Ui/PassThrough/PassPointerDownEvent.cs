namespace Brennik;

/// <summary>Passes pointer presses on to the object beneath.</summary>
public sealed class PassPointerDownEvent : PassEvent, IPointerDownHandler
{
    public void OnPointerDown(PointerEventData data) => Pass(UiEvent.PointerDown, data);
}
