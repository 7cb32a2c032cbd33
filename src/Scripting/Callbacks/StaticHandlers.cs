using Engine;

namespace Scripting;

/// <summary>
/// What scripts have hung on static events. These outlive the scripts: their handlers are taken off when the state closes, or
/// each would fail from then on and keep those of the next scripts from being called.
/// </summary>
internal sealed unsafe class StaticHandlers
{
    private readonly List<(Delegate Handler, nint Remove)> added = [];

    public void Add(Delegate handler, delegate*<Delegate, void> remove) => added.Add((handler, (nint)remove));

    public void Remove(Delegate handler, delegate*<Delegate, void> remove) => added.Remove((handler, (nint)remove));

    public void TakeOff()
    {
        foreach (var (handler, remove) in added)
        {
            try
            {
                ((delegate*<Delegate, void>)remove)(handler);
            }
            catch (Exception e)
            {
                Log.Exception(e);
            }
        }
        added.Clear();
    }
}
