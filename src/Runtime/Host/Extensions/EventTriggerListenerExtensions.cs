namespace Brennik;

/// <summary>Adds scripts' functions to the events of a listener component.</summary>
public static class EventTriggerListenerExtensions
{
    [ScriptMember] public static void AddBeginDragListener(this EventTriggerListener listener, EventTriggerListener.PointerEventDelegate? call) => listener.BeginDragEvent += call;

    [ScriptMember] public static void AddDragListener(this EventTriggerListener listener, EventTriggerListener.PointerEventDelegate? call) => listener.DragEvent += call;

    [ScriptMember] public static void AddDropListener(this EventTriggerListener listener, EventTriggerListener.PointerEventDelegate? call) => listener.DropEvent += call;

    [ScriptMember] public static void AddEndDragListener(this EventTriggerListener listener, EventTriggerListener.PointerEventDelegate? call) => listener.EndDragEvent += call;

    [ScriptMember] public static void AddPointerClickListener(this EventTriggerListener listener, EventTriggerListener.PointerEventDelegate? call) => listener.PointerClickEvent += call;

    [ScriptMember] public static void AddPointerDownListener(this EventTriggerListener listener, EventTriggerListener.PointerEventDelegate? call) => listener.PointerDownEvent += call;

    [ScriptMember] public static void AddPointerEnterListener(this EventTriggerListener listener, EventTriggerListener.PointerEventDelegate? call) => listener.PointerEnterEvent += call;

    [ScriptMember] public static void AddPointerExitListener(this EventTriggerListener listener, EventTriggerListener.PointerEventDelegate? call) => listener.PointerExitEvent += call;

    [ScriptMember] public static void AddPointerUpListener(this EventTriggerListener listener, EventTriggerListener.PointerEventDelegate? call) => listener.PointerUpEvent += call;

    [ScriptMember] public static void AddCancelListener(this EventTriggerListener listener, EventTriggerListener.BaseEventDelegate? call) => listener.CancelEvent += call;

    [ScriptMember] public static void AddSelectListener(this EventTriggerListener listener, EventTriggerListener.BaseEventDelegate? call) => listener.SelectEvent += call;

    [ScriptMember] public static void AddDeselectListener(this EventTriggerListener listener, EventTriggerListener.BaseEventDelegate? call) => listener.DeselectEvent += call;

    [ScriptMember] public static void AddUpdateSelectedListener(this EventTriggerListener listener, EventTriggerListener.BaseEventDelegate? call) => listener.UpdateSelectedEvent += call;

    [ScriptMember] public static void AddMoveListener(this EventTriggerListener listener, EventTriggerListener.AxisEventDelegate? call) => listener.MoveEvent += call;
}
