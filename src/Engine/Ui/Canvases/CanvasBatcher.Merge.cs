using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

// Batch merging. A graphic may join an earlier batch with the same key if it overlaps nothing drawn in between.
internal sealed partial class CanvasBatcher
{
    /// <summary>How many batches back a graphic searches for one to join.</summary>
    private const int MaxLookBack = 24;

    // Changing one graphic rebuilds its whole batch, so batch sizes are capped.
    private const int MinSplitSize = 64;
    private const int MaxBatchSize = 192;

    private static readonly List<PendingBatch> Pending = [];
    private static readonly List<CanvasBatch?> Assigned = [];
    private static int pendingCount;

    /// <summary>A batch that is being assembled.</summary>
    private sealed class PendingBatch
    {
        public readonly List<CanvasItem> Items = [];
        public BatchKey Key;
        public Rect Box;

        /// <summary>The batch writes the stencil buffer, so no graphic may be reordered across it.</summary>
        public bool IsBarrier;
    }

    private void Merge()
    {
        pendingCount = 0;
        foreach (ref readonly var entry in CollectionsMarshal.AsSpan(order))
        {
            var item = entry.Item;
            var material = entry.IsPop ? item.PopMaterial : item.Material;
            if (item.IsCulled || item.Indices.Count == 0 || material == null || (item.Alpha <= 0f && ReferenceEquals(item.PopMaterial, null)))
                continue;
            // White would stand in for it.
            if (item.Texture is { IsDestroyed: true })
                continue;
            var clip = item.ClipInRoot;
            if (clip is { Width: <= 0f } or { Height: <= 0f })
                continue;
            var key = item.ClipRegion is null ? new BatchKey(material, item.Texture, clip, item.ClipSoftness) : new BatchKey(material, item.Texture, null, default);
            Add(item, key, isBarrier: entry.IsPop || !ReferenceEquals(item.PopMaterial, null));
        }
        Fill();
    }

    /// <summary>Reuses batches whose contents are unchanged, and recycles the remaining ones for the rest.</summary>
    private void Fill()
    {
        Assigned.Clear();
        idleBatches.InsertRange(0, batches);
        batches.Clear();
        for (var i = 0; i < pendingCount; i++)
        {
            var same = FindBatchHolding(Pending[i].Items);
            Assigned.Add(same < 0 ? null : idleBatches[same]);
            if (same >= 0)
                idleBatches.RemoveAt(same);
        }
        for (var i = 0; i < pendingCount; i++)
        {
            var batch = Assigned[i];
            if (batch is null && idleBatches.Count > 0)
            {
                // Recycling in the old order keeps vertex counts similar, so mesh buffers are reused.
                batch = idleBatches[0];
                idleBatches.RemoveAt(0);
            }
            batches.Add(batch ??= new CanvasBatch());
            batch.SetContents(Pending[i].Key, Pending[i].Items);
            Pending[i].Items.Clear();
        }
        foreach (var unused in idleBatches)
            unused.Clear();
    }

    private int FindBatchHolding(List<CanvasItem> items)
    {
        for (var i = 0; i < idleBatches.Count; i++)
        {
            if (idleBatches[i].Holds(items))
                return i;
        }
        return -1;
    }

    private static void Add(CanvasItem item, in BatchKey key, bool isBarrier)
    {
        if (!isBarrier)
        {
            for (var i = pendingCount - 1; i >= Math.Max(pendingCount - MaxLookBack, 0) && !Pending[i].IsBarrier; i--)
            {
                if (Pending[i].Key == key && !IsFull(Pending[i], item))
                {
                    Pending[i].Items.Add(item);
                    Pending[i].Box = Enclose(Pending[i].Box, item.Box);
                    return;
                }
                if (Overlaps(Pending[i], item.Box))
                    break;
            }
        }
        if (pendingCount == Pending.Count)
            Pending.Add(new PendingBatch());
        var pending = Pending[pendingCount++];
        pending.Key = key;
        pending.Box = item.Box;
        pending.IsBarrier = isBarrier;
        pending.Items.Add(item);
    }

    /// <summary>Content-defined chunking: a hash of the next item picks the split, so removing one item doesn't shift all later splits.</summary>
    private static bool IsFull(PendingBatch pending, CanvasItem next) =>
        pending.Items.Count >= MaxBatchSize || (pending.Items.Count >= MinSplitSize && (uint)next.Graphic.InstanceId * 2654435769u >> 27 == 0);

    private static bool Overlaps(PendingBatch pending, in Rect box)
    {
        if (!pending.Box.Overlaps(box))
            return false;
        foreach (var item in pending.Items)
        {
            if (item.Box.Overlaps(box))
                return true;
        }
        return false;
    }

    private static Rect Enclose(in Rect a, in Rect b) =>
        Rect.FromMinMax(Vector2.Min(a.Min, b.Min), Vector2.Max(a.Max, b.Max));
}
