using Engine;

namespace Scripting;

/// <summary>
/// The handlers that scripts have subscribed to static events. The events outlive the scripts, so closing the state unsubscribes them; otherwise
/// each would fail from then on and keep those of the next scripts from being called.
/// </summary>
internal sealed unsafe class StaticHandlers
{
    private readonly List<(Delegate Handler, nint Remove)> added = [];

    public void Add(Delegate handler, delegate*<Delegate, void> remove) => added.Add((handler, (nint)remove));

    public void Remove(Delegate handler, delegate*<Delegate, void> remove) => added.Remove((handler, (nint)remove));

    public void UnsubscribeAll()
    {
        foreach (var (handler, remove) in added)
            Events.Try(() => ((delegate*<Delegate, void>)remove)(handler));
        added.Clear();
    }
}
