using System.Diagnostics.CodeAnalysis;

namespace Brennik;

/// <summary>The named events of a UI prefab, on its root: event binds raise them and scripts listen.</summary>
[ScriptType]
public sealed class UIEventTable : Behaviour
{
    private static readonly Logger Logger = LogSystem.GetLogger("UIEventTable");

    [Saved] internal string[]? events;

    private Dictionary<string, Signal>? eventTable;

    /// <summary>One signal for each distinct name, built on first use.</summary>
    public IReadOnlyDictionary<string, Signal> EventTable
    {
        get
        {
            if (eventTable is not null)
                return eventTable;
            eventTable = new Dictionary<string, Signal>(StringComparer.Ordinal);
            foreach (var name in events ?? [])
                eventTable.TryAdd(name, new Signal());
            events = null;
            return eventTable;
        }
    }

    /// <returns>The event's signal, or null if the name is empty or not declared.</returns>
    public Signal? GetEventSignal(string? eventName) => string.IsNullOrEmpty(eventName) ? null : EventTable.GetValueOrDefault(eventName);

    /// <returns>A handle whose disposal unsubscribes the callback.</returns>
    [ScriptMember]
    public SignalHandle ListenEvent([AllowNull] string eventName, SignalDelegate? callback)
    {
        // A misspelt function of a script would only fail at the click, without saying where.
        if (callback is null)
            Logger.LogError("{0} is trying to listen event {1} without a callback.", Name, eventName);
        else if (GetEventSignal(eventName) is { } signal)
            return signal.Add(callback);
        else
            Logger.LogWarning("{0} is trying to listen event {1}, but it does not existed.", Name, eventName);
        return new SignalHandle();
    }

    [ScriptMember]
    public void ClearEvent([AllowNull] string eventName)
    {
        if (GetEventSignal(eventName) is { } signal)
            signal.Clear();
        else
            Logger.LogWarning("{0} is trying to clear event {1}, but it does not existed.", Name, eventName);
    }

    /// <summary>Removes all subscribers. The signals stay, so binds that have cached them keep working.</summary>
    [ScriptMember]
    public void ClearAllEvents()
    {
        foreach (var signal in EventTable.Values)
            signal.Clear();
    }

    /// <summary>A handler may hold its own handle, which would keep both alive.</summary>
    protected override void OnDestroy() => ClearAllEvents();
}
