namespace Brennik;

/// <summary>The base of components that raise an event of the nearest <see cref="UIEventTable"/> when the user acts on a widget.</summary>
public abstract class UIEventBind : Behaviour
{
    /// <summary>The table that the prefab names, if the nearest one above isn't meant.</summary>
    [Saved] internal UIEventTable? eventTable;

    /// <summary>The table of the widget's screen, kept until the object is freed: what a script moves between screens still sends its events to the first.</summary>
    private UIEventTable? screenTable;

    public UIEventTable? EventTable => screenTable.OrNull() ?? eventTable.OrNull() ?? this.GetComponentInParentHard<UIEventTable>();

    /// <summary>Searches this object and its ancestors for a table, unless one is known.</summary>
    public void RefreshEventTable() => screenTable = EventTable;

    /// <returns>The event's signal, or null if there is no table or no such event.</returns>
    public Signal? FindEvent(string? name) => EventTable.OrNull()?.GetEventSignal(name);

    protected override void OnCreate() => RefreshEventTable();

    protected override void OnParentChanged() => RefreshEventTable();

    protected override void OnFreed() => screenTable = null;
}
