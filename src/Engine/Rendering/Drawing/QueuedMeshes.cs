namespace Engine;

/// <summary>The meshes of <see cref="Graphics.DrawMesh"/>: rows of the renderer table that last until the cameras have drawn once.</summary>
internal static class QueuedMeshes
{
    private static readonly Queue<Entry> Queued = new();
    private static readonly Stack<Entry> Free = new();

    public static int Count => Queued.Count;

    public static void Add(in SubMeshDraw draw, in Matrix4 localToWorld, in Bounds bounds, int layer, PropertyBlock? values)
    {
        var entry = Free.TryPop(out var pooled) ? pooled : new Entry();
        entry.Draws[0] = draw;
        if (values is not null)
            entry.Block.CopyFrom(values.Values);
        entry.Slot = RendererTable.Add(null);
        new RendererTable.Writer(entry.Slot)
            .SetUnowned(entry.Draws, bounds, localToWorld, layer, entry.Block.IsEmpty ? null : entry.Block);
        Queued.Enqueue(entry);
    }

    /// <summary>Removes the oldest entries. Those queued while the cameras were drawing stay for the next frame.</summary>
    public static void RemoveOldest(int count)
    {
        for (var i = 0; i < count; i++)
        {
            var entry = Queued.Dequeue();
            RendererTable.Remove(entry.Slot);
            entry.Draws[0] = default;
            entry.Block.Clear();
            Free.Push(entry);
        }
    }

    private sealed class Entry
    {
        public SubMeshDraw[] Draws { get; } = new SubMeshDraw[1];

        public PropertySheet Block { get; } = new();

        public int Slot { get; set; }
    }
}
