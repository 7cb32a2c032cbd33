namespace Brennik;

/// <summary>Passes drags on to the object beneath, typically a scroll view.</summary>
public sealed class PassDragEvent : PassEvent, IInitializePotentialDragHandler, IBeginDragHandler, IDragHandler, IEndDragHandler
{
    /// <summary>The object that was beneath the press. It gets the whole drag, wherever the pointer goes afterwards.</summary>
    private GameObject? dragTarget;

    public void OnInitializePotentialDrag(PointerEventData data)
    {
        // A list scrolls also when it is dragged at an icon of its cell.
        dragTarget = FindBeneath(data, part: Transform);
        PassTo(dragTarget, UiEvent.InitializePotentialDrag, data);
    }

    public void OnBeginDrag(PointerEventData data)
    {
        PassTo(dragTarget, UiEvent.BeginDrag, data);
        // Who scrolls a list by its cell doesn't click that.
        if (dragTarget.OrNull()?.GetComponent<ScrollRect>() is { IsDragging: true })
            data.CanClick = false;
    }

    public void OnDrag(PointerEventData data) => PassTo(dragTarget, UiEvent.Drag, data);

    public void OnEndDrag(PointerEventData data) => PassTo(dragTarget, UiEvent.EndDrag, data);
}
