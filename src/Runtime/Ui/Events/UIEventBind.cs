namespace Brennik;

/// <summary>The base of components that raise an event of the nearest <see cref="UIEventTable"/> when the user acts on a widget.</summary>
public abstract class UIEventBind : Behaviour
{
    /// <summary>The table that the prefab names, if the nearest one above isn't meant.</summary>
    [Saved] internal UIEventTable? eventTable;

    /// <summary>The table of the widget's screen: what a script moves between screens still sends its events to the first.</summary>
    [OutlivesUse] private UIEventTable? screenTable;

    /// <summary>
    /// The frame in which the object was freed, until it has found its next table. The screen still hears the events of that frame, since one handler of
    /// a click may give the widget back to its pool, or even use it again, before the others have run.
    /// </summary>
    private long? freedIn;

    public UIEventTable? EventTable => screenTable == null || freedIn < Time.FrameCount ? FindTable() : screenTable;

    /// <summary>Searches this object and its ancestors for a table, unless one is known.</summary>
    public void RefreshEventTable()
    {
        if ((screenTable == null || freedIn is not null) && FindTable() is { } table)
            (screenTable, freedIn) = (table, null);
    }

    /// <returns>The event's signal, or null if there is no table or no such event.</returns>
    public Signal? FindEvent(string? name) => EventTable.OrNull()?.GetEventSignal(name);

    protected override void OnCreate() => RefreshEventTable();

    protected override void OnParentChanged() => RefreshEventTable();

    protected override void OnFreed() => (screenTable, freedIn) = (EventTable, Time.FrameCount);

    private UIEventTable? FindTable() => eventTable.OrNull() ?? this.GetComponentInParentHard<UIEventTable>();
}
