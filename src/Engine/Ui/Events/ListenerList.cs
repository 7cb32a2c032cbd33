namespace Engine;

/// <summary>Listeners in registration order. They may be added and removed during an invocation.</summary>
public abstract class ListenerList<TListener> where TListener : Delegate
{
    /// <summary>Persistent calls, serialized with the prefab.</summary>
    public StoredCall[] Stored = [];

    // Copy on write: an invocation in progress keeps iterating the old array.
    private TListener[] added = [];

    /// <summary>Adds a listener; one that is added twice is called twice. Without one there is nothing to add.</summary>
    [ScriptMember]
    public void Add(TListener? listener)
    {
        if (listener is not null)
            added = [.. added, listener];
    }

    /// <summary>Removes the last addition of this listener, if there is one.</summary>
    [ScriptMember]
    public void Remove(TListener? listener)
    {
        var index = Array.LastIndexOf(added, listener);
        if (index >= 0)
            added = [.. added[..index], .. added[(index + 1)..]];
    }

    /// <summary>Removes the listeners added at run time; persistent calls stay.</summary>
    [ScriptMember]
    public void RemoveAll() => added = [];

    private protected void CallAll<TValue>(TValue value, Action<TListener, TValue> call)
    {
        foreach (var stored in Stored)
            stored.Invoke(value);
        var called = added;
        foreach (var listener in called)
        {
            // Skip listeners that were removed during this invocation.
            if (ReferenceEquals(called, added) || Array.IndexOf(added, listener) >= 0)
                Events.TryCall(listener, value, call);
        }
    }
}
