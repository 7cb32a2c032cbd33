namespace Brennik;

/// <summary>Raises an event when a pointer that was pressed on its object is released.</summary>
public sealed class UIEventBindPressUp : UIEventBindPointer, IPointerUpHandler
{
    public void OnPointerUp(PointerEventData data) => Raise();
}
