namespace Brennik;

/// <summary>The base of components that hand a pointer event on to the object directly beneath the one that received it.</summary>
public abstract class PassEvent : Behaviour, IAnyButtonHandler
{
    private static readonly List<RaycastResult> Results = [];

    /// <summary>Set during a pass, so that an event that comes back to this component isn't passed again.</summary>
    private bool passing;

    /// <summary>The topmost object under the pointer besides the one that has received the event, or null.</summary>
    /// <param name="data">The event.</param>
    /// <param name="part">An object that is passed over with all that lies in it.</param>
    protected static GameObject? FindBeneath(PointerEventData data, Transform? part = null)
    {
        var system = EventSystem.Current;
        if (system == null)
            return null;
        system.RaycastAll(data, Results);
        var beneath = Results.Find(hit =>
            hit.GameObject != data.CurrentRaycast.GameObject && (part == null || !hit.GameObject!.Transform.IsChildOf(part))).GameObject;
        Results.Clear();
        return beneath;
    }

    protected void Pass(UiEvent kind, PointerEventData data) => PassTo(FindBeneath(data), kind, data);

    /// <summary>Delivers a submit event and then a click.</summary>
    protected void PassClick(PointerEventData data)
    {
        // A button takes either event as a press and would fire twice. An event trigger has separate listeners for the two.
        PassTo(FindBeneath(data), UiEvent.Submit, data, skip: static handler => handler is IPointerClickHandler and not EventTrigger);
        Pass(UiEvent.PointerClick, data);
    }

    /// <summary>Delivers an event to the handlers of one object, without bubbling.</summary>
    protected void PassTo(GameObject? target, UiEvent kind, PointerEventData data, Predicate<Component>? skip = null)
    {
        // When a label on the object was hit, its own handlers have the event already.
        if (passing || (target == GameObject && data.CurrentRaycast.GameObject is { } hit && hit.Transform.IsChildOf(Transform)))
            return;
        passing = true;
        try
        {
            kind.Send(target, data, skip);
        }
        finally
        {
            passing = false;
        }
    }
}
