using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

// Joining graphics that look alike. One may be drawn earlier than its turn if it touches nothing that it passes on the way.
internal sealed partial class CanvasBatcher
{
    /// <summary>How far back a graphic looks for a draw that it can join.</summary>
    private const int MaxLookBack = 24;

    // A change of one graphic means new vertices for all that are drawn with it, so a draw ends after so many.
    private const int MinSplitSize = 32;
    private const int MaxBatchSize = 128;

    private static readonly List<PendingBatch> Pending = [];
    private static readonly List<CanvasBatch?> Assigned = [];
    private static int pendingCount;

    /// <summary>A draw that is being put together.</summary>
    private sealed class PendingBatch
    {
        public readonly List<CanvasItem> Items = [];
        public BatchKey Key;
        public Rect Box;

        /// <summary>It changes the stencil that later draws test, so nothing passes it.</summary>
        public bool IsBarrier;
    }

    private void Merge()
    {
        pendingCount = 0;
        foreach (ref readonly var entry in CollectionsMarshal.AsSpan(order))
        {
            var item = entry.Item;
            var material = entry.IsPop ? item.PopMaterial : item.Material;
            if (item.IsCulled || item.IndexCount == 0 || material == null || (item.Alpha <= 0f && item.PopMaterial is null))
                continue;
            var clip = ClipOf(item);
            if (clip is { Width: <= 0f } or { Height: <= 0f })
                continue;
            var key = new BatchKey(material, item.Texture, clip, item.ClipSoftness);
            Add(item, key, isBarrier: entry.IsPop || item.PopMaterial is not null);
        }
        Fill();
    }

    /// <summary>Gives each draw the batch that shows the same already, and the others what is left.</summary>
    private void Fill()
    {
        Assigned.Clear();
        for (var i = 0; i < pendingCount; i++)
        {
            var same = FindBatchHolding(Pending[i].Items);
            Assigned.Add(same < 0 ? null : batches[same]);
            if (same >= 0)
                batches.RemoveAt(same);
        }
        for (var i = 0; i < pendingCount; i++)
        {
            var batch = Assigned[i];
            if (batch is null && batches.Count > 0)
            {
                // In the old order: what moves keeps its size, and with it the mesh's memory.
                batch = batches[0];
                batches.RemoveAt(0);
            }
            Assigned[i] = batch ??= new CanvasBatch();
            batch.SetContents(Pending[i].Key, Pending[i].Items);
            Pending[i].Items.Clear();
        }
        foreach (var unused in batches)
            unused.Release();
        batches.Clear();
        foreach (var batch in Assigned)
            batches.Add(batch!);
    }

    private int FindBatchHolding(List<CanvasItem> items)
    {
        for (var i = 0; i < batches.Count; i++)
        {
            if (batches[i].Holds(items))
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

    /// <summary>Where a draw ends depends on what would come next, so that it is the same place after something before it has gone.</summary>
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
        Rect.Between(Vector2.Min(a.Min, b.Min), Vector2.Max(a.Max, b.Max));

    /// <summary>What is visible of a graphic, in the space of the root canvas.</summary>
    private static Rect? ClipOf(CanvasItem item)
    {
        if (item.Clip is not { } clip)
            return null;
        var space = Canvas.ClipSpaceOf(item.Graphic.Transform);
        return space.Parent is null || Canvas.FindAbove(space.Parent) is not { } above
            ? clip
            : CanvasSpace.Enclose(CanvasSpace.Between(space, above.RootCanvas.Transform), clip.Min, clip.Max);
    }
}
