namespace Brennik;

/// <summary>Raises an event for each thing that pointer, keyboard or selection do to its object.</summary>
[ScriptType(MessageName = "Brennik.EventTriggerListener")]
public sealed class EventTriggerListener : EventTrigger
{
    [ScriptType("Brennik.EventTriggerListener.PointerEventDelegate")]
    public delegate void PointerEventDelegate(PointerEventData eventData);

    [ScriptType("Brennik.EventTriggerListener.BaseEventDelegate")]
    public delegate void BaseEventDelegate(BaseEventData eventData);

    [ScriptType("Brennik.EventTriggerListener.AxisEventDelegate")]
    public delegate void AxisEventDelegate(AxisEventData eventData);

    [ScriptMember] public event PointerEventDelegate? BeginDragEvent, DragEvent, DropEvent, EndDragEvent;

    [ScriptMember] public event PointerEventDelegate? PointerClickEvent, PointerDownEvent, PointerEnterEvent, PointerExitEvent, PointerUpEvent;

    [ScriptMember] public event BaseEventDelegate? CancelEvent, SelectEvent, DeselectEvent, UpdateSelectedEvent;

    [ScriptMember] public event AxisEventDelegate? MoveEvent;

    [ScriptMember] public override void OnBeginDrag(PointerEventData data) => BeginDragEvent?.Invoke(data);

    [ScriptMember] public override void OnDrag(PointerEventData data) => DragEvent?.Invoke(data);

    [ScriptMember] public override void OnDrop(PointerEventData data) => DropEvent?.Invoke(data);

    [ScriptMember] public override void OnEndDrag(PointerEventData data) => EndDragEvent?.Invoke(data);

    [ScriptMember] public override void OnPointerClick(PointerEventData data) => PointerClickEvent?.Invoke(data);

    [ScriptMember] public override void OnPointerDown(PointerEventData data) => PointerDownEvent?.Invoke(data);

    [ScriptMember] public override void OnPointerEnter(PointerEventData data) => PointerEnterEvent?.Invoke(data);

    [ScriptMember] public override void OnPointerExit(PointerEventData data) => PointerExitEvent?.Invoke(data);

    [ScriptMember] public override void OnPointerUp(PointerEventData data) => PointerUpEvent?.Invoke(data);

    [ScriptMember] public override void OnCancel(BaseEventData data) => CancelEvent?.Invoke(data);

    [ScriptMember] public override void OnSelect(BaseEventData data) => SelectEvent?.Invoke(data);

    [ScriptMember] public override void OnDeselect(BaseEventData data) => DeselectEvent?.Invoke(data);

    [ScriptMember] public override void OnUpdateSelected(BaseEventData data) => UpdateSelectedEvent?.Invoke(data);

    [ScriptMember] public override void OnMove(AxisEventData data) => MoveEvent?.Invoke(data);
}
