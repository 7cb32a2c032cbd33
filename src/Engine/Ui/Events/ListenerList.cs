namespace Engine;

/// <summary>Listeners in the order in which they came. They may be added and removed while they are called.</summary>
public abstract class ListenerList<TListener> where TListener : Delegate
{
    /// <summary>Calls that the layout holds.</summary>
    public StoredCall[] Stored = [];

    // Never changed, only replaced: whoever is calling goes on with the old one.
    private TListener[] added = [];

    /// <summary>One that is added twice is called twice.</summary>
    [ScriptMember]
    public void Add(TListener listener) => added = [.. added, listener];

    /// <summary>Removes the last addition of this listener, if there is one.</summary>
    [ScriptMember]
    public void Remove(TListener listener)
    {
        var index = Array.LastIndexOf(added, listener);
        if (index >= 0)
            added = [.. added[..index], .. added[(index + 1)..]];
    }

    /// <summary>Removes what was added at run time; what the layout holds stays.</summary>
    [ScriptMember]
    public void RemoveAll() => added = [];

    private protected void CallAll<TValue>(TValue value, Action<TListener, TValue> call)
    {
        foreach (var stored in Stored)
            stored.Invoke(value);
        var called = added;
        foreach (var listener in called)
        {
            // One that was removed meanwhile doesn't want to hear of it any more.
            if (!ReferenceEquals(called, added) && Array.IndexOf(added, listener) < 0)
                continue;
            try
            {
                call(listener, value);
            }
            catch (Exception e)
            {
                Log.Exception(e);
            }
        }
    }
}
