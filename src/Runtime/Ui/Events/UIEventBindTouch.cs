namespace Brennik;

/// <summary>Raises one event on press and another on release, even if the control on its object is not interactable.</summary>
public sealed class UIEventBindTouch : UIEventBind, IPointerDownHandler, IPointerUpHandler
{
    [Saved, EventName] internal string? downEventName;
    [Saved, EventName] internal string? upEventName;

    private Signal? UIDownEvent => FindEvent(downEventName);

    private Signal? UIUpEvent => FindEvent(upEventName);

    public void OnPointerDown(PointerEventData data) => UIDownEvent?.Invoke();

    public void OnPointerUp(PointerEventData data) => UIUpEvent?.Invoke();
}
