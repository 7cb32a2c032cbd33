namespace Engine;

/// <summary>Raises the will-render callback on the components of visible renderers' objects.</summary>
internal static class WillRenderCallbacks
{
    private static readonly Dictionary<GameObject, List<Behaviour>> Listeners = [];

    public static void Register(Behaviour listener)
    {
        if (!Listeners.TryGetValue(listener.GameObject, out var list))
            Listeners[listener.GameObject] = list = [];
        list.Add(listener);
    }

    public static void Unregister(Behaviour listener)
    {
        if (Listeners.TryGetValue(listener.GameObject, out var list) && list.Remove(listener) && list.Count == 0)
            Listeners.Remove(listener.GameObject);
    }

    public static void Raise(CullingResults results)
    {
        if (Listeners.Count == 0)
            return;
        var called = ListPool<Behaviour>.Take();
        foreach (var slot in results.Slots)
        {
            if (RendererTable.At(slot) is { } renderer && Listeners.TryGetValue(renderer.GameObject, out var list))
                called.AddRange(list);
        }
        foreach (var listener in called)
        {
            if (listener.IsRunning)
                listener.Call(Behaviour.WillRender);
        }
        ListPool<Behaviour>.Return(called);
        // They may have changed materials and blocks, which this camera's draws must show.
        RendererTable.Refresh();
    }
}
