namespace Brennik;

/// <summary>Raises an event when a pointer is pressed on its object.</summary>
public sealed class UIEventBindPressDown : UIEventBindPointer, IPointerDownHandler
{
    public void OnPointerDown(PointerEventData data) => Raise();
}
