using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

// Joining graphics that look alike. One may be drawn earlier than its turn if it touches nothing that it passes on the way.
internal sealed partial class CanvasDrawing
{
    /// <summary>How far back a graphic looks for a draw that it can join.</summary>
    private const int FurthestJoin = 24;

    // A change of one graphic means new vertices for all that are drawn with it, so a draw ends after so many.
    private const int FewestInFullDraw = 32;
    private const int MostInDraw = 128;

    private static readonly List<Plan> Plans = [];
    private static readonly List<CanvasBatch?> Kept = [];
    private static int planCount;

    /// <summary>A draw that is being put together.</summary>
    private sealed class Plan
    {
        public readonly List<CanvasItem> Items = [];
        public CanvasLook Look;
        public Rect Box;

        /// <summary>It changes the stencil that later draws test, so nothing passes it.</summary>
        public bool IsBarrier;
    }

    private void Join()
    {
        planCount = 0;
        foreach (ref readonly var entry in CollectionsMarshal.AsSpan(order))
        {
            var item = entry.Item;
            var material = entry.IsPop ? item.PopMaterial : item.Material;
            if (item.IsCulled || item.IndexCount == 0 || material == null || (item.Alpha <= 0f && item.PopMaterial is null))
                continue;
            var clip = ClipOf(item);
            if (clip is { Width: <= 0f } or { Height: <= 0f })
                continue;
            var look = new CanvasLook(material, item.Texture, clip, item.ClipSoftness);
            Add(item, look, isBarrier: entry.IsPop || item.PopMaterial is not null);
        }
        Fill();
    }

    /// <summary>Gives each draw the batch that shows the same already, and the others what is left.</summary>
    private void Fill()
    {
        Kept.Clear();
        for (var i = 0; i < planCount; i++)
        {
            var same = FindShown(Plans[i].Items);
            Kept.Add(same < 0 ? null : batches[same]);
            if (same >= 0)
                batches.RemoveAt(same);
        }
        for (var i = 0; i < planCount; i++)
        {
            var batch = Kept[i];
            if (batch is null && batches.Count > 0)
            {
                // In the old order: what moves keeps its size, and with it the mesh's memory.
                batch = batches[0];
                batches.RemoveAt(0);
            }
            Kept[i] = batch ??= new CanvasBatch();
            batch.Show(Plans[i].Look, Plans[i].Items);
            Plans[i].Items.Clear();
        }
        foreach (var unused in batches)
            unused.Release();
        batches.Clear();
        foreach (var batch in Kept)
            batches.Add(batch!);
    }

    private int FindShown(List<CanvasItem> items)
    {
        for (var i = 0; i < batches.Count; i++)
        {
            if (batches[i].Shows(items))
                return i;
        }
        return -1;
    }

    private static void Add(CanvasItem item, in CanvasLook look, bool isBarrier)
    {
        if (!isBarrier)
        {
            for (var i = planCount - 1; i >= Math.Max(planCount - FurthestJoin, 0) && !Plans[i].IsBarrier; i--)
            {
                if (Plans[i].Look == look && !IsFull(Plans[i], item))
                {
                    Plans[i].Items.Add(item);
                    Plans[i].Box = Around(Plans[i].Box, item.Box);
                    return;
                }
                if (Touches(Plans[i], item.Box))
                    break;
            }
        }
        if (planCount == Plans.Count)
            Plans.Add(new Plan());
        var plan = Plans[planCount++];
        plan.Look = look;
        plan.Box = item.Box;
        plan.IsBarrier = isBarrier;
        plan.Items.Add(item);
    }

    /// <summary>Where a draw ends depends on what would come next, so that it is the same place after something before it has gone.</summary>
    private static bool IsFull(Plan plan, CanvasItem next) =>
        plan.Items.Count >= MostInDraw || (plan.Items.Count >= FewestInFullDraw && (uint)next.Graphic.InstanceId * 2654435769u >> 27 == 0);

    private static bool Touches(Plan plan, in Rect box)
    {
        if (!plan.Box.Overlaps(box))
            return false;
        foreach (var item in plan.Items)
        {
            if (item.Box.Overlaps(box))
                return true;
        }
        return false;
    }

    private static Rect Around(in Rect a, in Rect b) =>
        Rect.FromMinMax(Vector2.Min(a.Min, b.Min), Vector2.Max(a.Max, b.Max));

    /// <summary>What is visible of a graphic, in the space of the root canvas.</summary>
    private static Rect? ClipOf(CanvasItem item)
    {
        if (item.Clip is not { } clip)
            return null;
        var space = Canvas.ClipSpaceOf(item.Graphic.Transform);
        return space.Parent is null || Canvas.FindAbove(space.Parent) is not { } above
            ? clip
            : CanvasSpace.Around(CanvasSpace.Between(space, above.RootCanvas.Transform), clip.Min, clip.Max);
    }
}
