namespace Brennik;

/// <summary>The base of components that raise an event of the nearest <see cref="UIEventTable"/> when the user acts on a widget.</summary>
public abstract class UIEventBind : Behaviour
{
    [Saved] internal UIEventTable? eventTable;

    public UIEventTable? EventTable { get; private set; }

    /// <summary>Searches this object and its ancestors for a table, unless one is known.</summary>
    public void RefreshEventTable()
    {
        if (eventTable == null)
            eventTable = this.GetComponentInParentHard<UIEventTable>();
        EventTable = eventTable;
    }

    /// <returns>The event's signal, or null if there is no table or no such event.</returns>
    public Signal? FindEvent(string? name)
    {
        // A pooled cell is created before it is put under its screen, so the table may arrive late.
        if (EventTable == null)
            RefreshEventTable();
        return EventTable == null ? null : EventTable.GetEventSignal(name);
    }

    protected override void OnCreate() => RefreshEventTable();
}
