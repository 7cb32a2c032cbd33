namespace Engine;

/// <summary>The events that an <see cref="EventTrigger"/> can forward. Prefabs store the numeric values.</summary>
[ScriptType("Engine.EventSystems.EventTriggerType")]
public enum EventTriggerType
{
    PointerEnter = 0, PointerExit = 1, PointerDown = 2, PointerUp = 3, PointerClick = 4, Drag = 5, Drop = 6, Scroll = 7,
    UpdateSelected = 8, Select = 9, Deselect = 10, Move = 11, InitializePotentialDrag = 12, BeginDrag = 13, EndDrag = 14,
    Submit = 15, Cancel = 16,
}

/// <summary>Forwards UI events to the listeners that a prefab has set up for them.</summary>
[ScriptType("Engine.EventSystems.EventTrigger")]
public class EventTrigger : UiBehaviour, IAnyButtonHandler,
    IPointerEnterHandler, IPointerExitHandler, IPointerDownHandler, IPointerUpHandler, IPointerClickHandler,
    IInitializePotentialDragHandler, IBeginDragHandler, IDragHandler, IEndDragHandler, IDropHandler, IScrollHandler,
    IUpdateSelectedHandler, ISelectHandler, IDeselectHandler, IMoveHandler, ISubmitHandler, ICancelHandler
{
    /// <summary>The listeners for one kind of event.</summary>
    [Saved]
    public sealed class Entry
    {
        public EventTriggerType Event;
        public WidgetEvent<BaseEventData> Callback = new();
    }

    public List<Entry> Entries = [];

    public virtual void OnPointerEnter(PointerEventData data) => Raise(EventTriggerType.PointerEnter, data);

    public virtual void OnPointerExit(PointerEventData data) => Raise(EventTriggerType.PointerExit, data);

    public virtual void OnPointerDown(PointerEventData data) => Raise(EventTriggerType.PointerDown, data);

    public virtual void OnPointerUp(PointerEventData data) => Raise(EventTriggerType.PointerUp, data);

    public virtual void OnPointerClick(PointerEventData data) => Raise(EventTriggerType.PointerClick, data);

    public virtual void OnInitializePotentialDrag(PointerEventData data) => Raise(EventTriggerType.InitializePotentialDrag, data);

    public virtual void OnBeginDrag(PointerEventData data) => Raise(EventTriggerType.BeginDrag, data);

    public virtual void OnDrag(PointerEventData data) => Raise(EventTriggerType.Drag, data);

    public virtual void OnEndDrag(PointerEventData data) => Raise(EventTriggerType.EndDrag, data);

    public virtual void OnDrop(PointerEventData data) => Raise(EventTriggerType.Drop, data);

    public virtual void OnScroll(PointerEventData data) => Raise(EventTriggerType.Scroll, data);

    public virtual void OnUpdateSelected(BaseEventData data) => Raise(EventTriggerType.UpdateSelected, data);

    public virtual void OnSelect(BaseEventData data) => Raise(EventTriggerType.Select, data);

    public virtual void OnDeselect(BaseEventData data) => Raise(EventTriggerType.Deselect, data);

    public virtual void OnMove(AxisEventData data) => Raise(EventTriggerType.Move, data);

    public virtual void OnSubmit(BaseEventData data) => Raise(EventTriggerType.Submit, data);

    public virtual void OnCancel(BaseEventData data) => Raise(EventTriggerType.Cancel, data);

    private void Raise(EventTriggerType kind, BaseEventData data)
    {
        for (var i = 0; i < Entries.Count; i++)
        {
            if (Entries[i].Event == kind)
                Entries[i].Callback.Invoke(data);
        }
    }
}
