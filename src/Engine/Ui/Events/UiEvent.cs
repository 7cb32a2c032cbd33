namespace Engine;

/// <summary>One kind of UI event and its dispatch. Disabled components receive no events.</summary>
public abstract class UiEvent
{
    public static readonly UiEvent PointerEnter = new UiEvent<IPointerEnterHandler, PointerEventData>(static (to, data) => to.OnPointerEnter(data));
    public static readonly UiEvent PointerExit = new UiEvent<IPointerExitHandler, PointerEventData>(static (to, data) => to.OnPointerExit(data));
    public static readonly UiEvent PointerDown = new UiEvent<IPointerDownHandler, PointerEventData>(static (to, data) => to.OnPointerDown(data));
    public static readonly UiEvent PointerUp = new UiEvent<IPointerUpHandler, PointerEventData>(static (to, data) => to.OnPointerUp(data));
    public static readonly UiEvent PointerClick = new UiEvent<IPointerClickHandler, PointerEventData>(static (to, data) => to.OnPointerClick(data));
    public static readonly UiEvent InitializePotentialDrag = new UiEvent<IInitializePotentialDragHandler, PointerEventData>(static (to, data) => to.OnInitializePotentialDrag(data));
    public static readonly UiEvent BeginDrag = new UiEvent<IBeginDragHandler, PointerEventData>(static (to, data) => to.OnBeginDrag(data));
    public static readonly UiEvent Drag = new UiEvent<IDragHandler, PointerEventData>(static (to, data) => to.OnDrag(data));
    public static readonly UiEvent EndDrag = new UiEvent<IEndDragHandler, PointerEventData>(static (to, data) => to.OnEndDrag(data));
    public static readonly UiEvent Drop = new UiEvent<IDropHandler, PointerEventData>(static (to, data) => to.OnDrop(data));
    public static readonly UiEvent Scroll = new UiEvent<IScrollHandler, PointerEventData>(static (to, data) => to.OnScroll(data));
    public static readonly UiEvent UpdateSelected = new UiEvent<IUpdateSelectedHandler, BaseEventData>(static (to, data) => to.OnUpdateSelected(data));
    public static readonly UiEvent Select = new UiEvent<ISelectHandler, BaseEventData>(static (to, data) => to.OnSelect(data));
    public static readonly UiEvent Deselect = new UiEvent<IDeselectHandler, BaseEventData>(static (to, data) => to.OnDeselect(data));
    public static readonly UiEvent Move = new UiEvent<IMoveHandler, AxisEventData>(static (to, data) => to.OnMove(data));
    public static readonly UiEvent Submit = new UiEvent<ISubmitHandler, BaseEventData>(static (to, data) => to.OnSubmit(data));
    public static readonly UiEvent Cancel = new UiEvent<ICancelHandler, BaseEventData>(static (to, data) => to.OnCancel(data));

    /// <summary>
    /// Whether an object gets the event although it is hidden. A click often closes its window, and still has to sound; and when the
    /// pointer leaves what was hidden below it, a tooltip has to go.
    /// </summary>
    private bool ReachesHidden => this == PointerClick || this == Submit || this == PointerExit;

    /// <summary>Calls every handler on one object, in component order. Exceptions are logged and don't stop the others.</summary>
    /// <param name="target">The object.</param>
    /// <param name="data">The event's data.</param>
    /// <param name="skip">Selects handlers that are left out.</param>
    /// <returns>Whether the object had a handler.</returns>
    public bool Send(GameObject? target, BaseEventData data, Predicate<Component>? skip = null)
    {
        if (target == null || !(target.ActiveInHierarchy || this == PointerExit))
            return false;
        var isOtherButton = data is PointerEventData { Button: not PointerButton.Left };
        var handlers = ListPool<Component>.Take();
        var components = target.Components;
        for (var i = 0; i < components.Count; i++)
        {
            if (Handles(components[i]) && (!isOtherButton || components[i] is IAnyButtonHandler) && skip?.Invoke(components[i]) != true)
                handlers.Add(components[i]);
        }
        var wasHandled = handlers.Count > 0;
        foreach (var handler in handlers)
        {
            try
            {
                if (handler != null && handler.IsSelfEnabled && (target.ActiveInHierarchy || ReachesHidden))
                    Deliver(handler, data);
            }
            catch (Exception e)
            {
                Log.Exception(e, handler);
            }
        }
        ListPool<Component>.Return(handlers);
        return wasHandled;
    }

    /// <summary>Bubbles the event up to the nearest object that has a handler.</summary>
    /// <returns>The object that received the event, or null.</returns>
    public GameObject? SendUp(GameObject? target, BaseEventData data)
    {
        var receiver = FindReceiver(target);
        Send(receiver, data);
        return receiver;
    }

    /// <summary>The nearest object that has a handler, from this one upwards.</summary>
    public GameObject? FindReceiver(GameObject? target)
    {
        if (target == null)
            return null;
        for (var at = target.Transform; at != null; at = at.Parent)
        {
            if (!at.GameObject.ActiveInHierarchy)
                continue;
            var components = at.GameObject.Components;
            for (var i = 0; i < components.Count; i++)
            {
                if (Handles(components[i]))
                    return at.GameObject;
            }
        }
        return null;
    }

    private protected abstract bool Handles(Component component);

    private protected abstract void Deliver(Component component, BaseEventData data);
}

internal sealed class UiEvent<THandler, TData>(Action<THandler, TData> call) : UiEvent
    where THandler : IEventHandler
    where TData : BaseEventData
{
    private protected override bool Handles(Component component) =>
        component is THandler && component.IsSelfEnabled && !component.IsDying
        // The wheel scrolls the list that a tooltip's trigger lies in.
        && !(this == Scroll && component is EventTrigger trigger && !trigger.Entries.Exists(static entry => entry.Event == EventTriggerType.Scroll));

    private protected override void Deliver(Component component, BaseEventData data) => call((THandler)(object)component, (TData)data);
}
