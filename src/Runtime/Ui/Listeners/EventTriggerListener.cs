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

    [ScriptMember] public override void OnBeginDrag(PointerEventData data) => Raise(BeginDragEvent, data);

    [ScriptMember] public override void OnDrag(PointerEventData data) => Raise(DragEvent, data);

    [ScriptMember] public override void OnDrop(PointerEventData data) => Raise(DropEvent, data);

    [ScriptMember] public override void OnEndDrag(PointerEventData data) => Raise(EndDragEvent, data);

    [ScriptMember] public override void OnPointerClick(PointerEventData data) => Raise(PointerClickEvent, data);

    [ScriptMember] public override void OnPointerDown(PointerEventData data) => Raise(PointerDownEvent, data);

    [ScriptMember] public override void OnPointerEnter(PointerEventData data) => Raise(PointerEnterEvent, data);

    [ScriptMember] public override void OnPointerExit(PointerEventData data) => Raise(PointerExitEvent, data);

    [ScriptMember] public override void OnPointerUp(PointerEventData data) => Raise(PointerUpEvent, data);

    [ScriptMember] public override void OnCancel(BaseEventData data) => Raise(CancelEvent, data);

    [ScriptMember] public override void OnSelect(BaseEventData data) => Raise(SelectEvent, data);

    [ScriptMember] public override void OnDeselect(BaseEventData data) => Raise(DeselectEvent, data);

    [ScriptMember] public override void OnUpdateSelected(BaseEventData data) => Raise(UpdateSelectedEvent, data);

    [ScriptMember] public override void OnMove(AxisEventData data) => Raise(MoveEvent, data);

    private static void Raise(PointerEventDelegate? listeners, PointerEventData data) =>
        Events.CallEach(listeners, data, static (listener, data) => listener(data));

    private static void Raise(BaseEventDelegate? listeners, BaseEventData data) =>
        Events.CallEach(listeners, data, static (listener, data) => listener(data));

    private static void Raise(AxisEventDelegate? listeners, AxisEventData data) =>
        Events.CallEach(listeners, data, static (listener, data) => listener(data));
}
