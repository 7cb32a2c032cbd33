namespace Brennik;

/// <summary>The base of components that raise an event of the nearest <see cref="UIEventTable"/> when the user acts on a widget.</summary>
public abstract class UIEventBind : Behaviour
{
    /// <summary>The table that the prefab names, if the nearest one above isn't meant.</summary>
    [Saved] internal UIEventTable? eventTable;

    /// <summary>Whether the object comes from a pool, and may be shown in another screen than before.</summary>
    private bool isReused;

    public UIEventTable? EventTable { get; private set; }

    /// <summary>Searches this object and its ancestors for a table, unless one is known.</summary>
    public void RefreshEventTable() => EventTable = EventTable.OrNull() ?? eventTable.OrNull() ?? this.GetComponentInParentHard<UIEventTable>();

    /// <returns>The event's signal, or null if there is no table or no such event.</returns>
    public Signal? FindEvent(string? name)
    {
        RefreshEventTable();
        return EventTable.OrNull()?.GetEventSignal(name);
    }

    protected override void OnCreate() => RefreshEventTable();

    protected override void OnFreed() => isReused = true;

    /// <summary>What was outside all screens, or comes from a pool, joins the one that it is put under. What a script moves between screens keeps its table.</summary>
    protected override void OnParentChanged()
    {
        if (eventTable != null || (EventTable != null && !isReused) || this.GetComponentInParentHard<UIEventTable>() is not { } nearest)
            return;
        (EventTable, isReused) = (nearest, false);
    }
}
