namespace Engine;

/// <summary>Tells components beside visible renderers that these are about to be drawn.</summary>
internal static class RenderWatchers
{
    private static readonly Dictionary<GameObject, List<Behaviour>> Watchers = [];

    public static void Join(Behaviour watcher)
    {
        if (!Watchers.TryGetValue(watcher.GameObject, out var list))
            Watchers[watcher.GameObject] = list = [];
        list.Add(watcher);
    }

    public static void Leave(Behaviour watcher)
    {
        if (Watchers.TryGetValue(watcher.GameObject, out var list) && list.Remove(watcher) && list.Count == 0)
            Watchers.Remove(watcher.GameObject);
    }

    public static void Raise(CullingResults results)
    {
        if (Watchers.Count == 0)
            return;
        var called = ListPool<Behaviour>.Take();
        foreach (var slot in results.Slots)
        {
            if (RendererTable.At(slot) is { } renderer && Watchers.TryGetValue(renderer.GameObject, out var list))
                called.AddRange(list);
        }
        foreach (var watcher in called)
        {
            if (watcher.IsRunning)
                watcher.Call(Behaviour.WillRender);
        }
        ListPool<Behaviour>.Return(called);
        // They may have changed materials and blocks, which this camera's draws must show.
        RendererTable.Refresh();
    }
}
