namespace Engine;

/// <summary>Listeners in the order in which they came. They may be added and removed while they are called.</summary>
public abstract class ListenerList<TListener> where TListener : Delegate
{
    /// <summary>Calls that the layout holds.</summary>
    public StoredCall[] Stored = [];

    /// <summary>Never changed, only replaced.</summary>
    private protected TListener[] Added { get; private set; } = [];

    /// <summary>One that is added twice is called twice.</summary>
    [ScriptMember]
    public void Add(TListener listener) => Added = [.. Added, listener];

    /// <summary>Removes the last addition of this listener, if there is one.</summary>
    [ScriptMember]
    public void Remove(TListener listener)
    {
        var index = Array.LastIndexOf(Added, listener);
        if (index >= 0)
            Added = [.. Added[..index], .. Added[(index + 1)..]];
    }

    /// <summary>Removes what was added at run time; what the layout holds stays.</summary>
    [ScriptMember]
    public void RemoveAll() => Added = [];

    private protected bool IsStillAdded(TListener[] called, TListener listener) =>
        ReferenceEquals(called, Added) || Array.IndexOf(Added, listener) >= 0;
}
