namespace Engine;

/// <summary>
/// Collects the graphics of a sorting root and its nested canvases from back to front, and merges them into
/// as few draw calls as possible.
/// </summary>
internal sealed partial class CanvasBatcher(Canvas canvas)
{
    private readonly List<Entry> order = [];
    private readonly List<CanvasBatch> batches = [];

    /// <summary>Those that weren't needed last time. While a list scrolls, their number changes all the time.</summary>
    private readonly List<CanvasBatch> idleBatches = [];

    private bool isOrderChanged = true;
    private bool isChanged = true;
    private bool isMoved = true;

    /// <param name="Item">The graphic's draw data.</param>
    /// <param name="IsPop">Whether this is a mask's second draw, which restores the stencil buffer.</param>
    private readonly record struct Entry(CanvasItem Item, bool IsPop);

    /// <summary>The sorting root, which provides the layer and sorting order.</summary>
    public Canvas Canvas => canvas;

    public List<CanvasBatch> Batches => batches;

    /// <summary>The first batch's index in the draw sequence of all canvases; later batches draw on top.</summary>
    public int Sequence { get; private set; }

    public void MarkOrderChanged() => isOrderChanged = isChanged = true;

    public void MarkChanged() => isChanged = true;

    /// <summary>Called when the canvas's own transform, layer or sorting order has changed.</summary>
    public void MarkMoved() => isMoved = true;

    /// <summary>Adds the graphics whose nearest canvas is this one, from back to front.</summary>
    public void GetGraphics(Canvas of, List<Graphic> found)
    {
        Collect();
        foreach (var (item, isPop) in order)
        {
            if (!isPop && ReferenceEquals(item.Graphic.Canvas, of))
                found.Add(item.Graphic);
        }
    }

    /// <summary>Rebuilds the batches that have changed.</summary>
    /// <param name="sequence">The draw sequence index of the first batch; advanced past this canvas's batches.</param>
    public void Update(ref int sequence)
    {
        if (isChanged || batches.Exists(static batch => batch.IsOutdated))
        {
            Collect();
            isChanged = false;
            var root = canvas.RootCanvas;
            foreach (var (item, isPop) in order)
            {
                if (!isPop)
                    item.Resolve(root);
            }
            Merge();
            isMoved = true;
        }
        if (isMoved || sequence != Sequence)
        {
            isMoved = false;
            Sequence = sequence;
            CanvasPass.ChangeCount++;
            canvas.AwaitMove();
            for (var i = 0; i < batches.Count; i++)
                batches[i].Place(canvas, sequence + i);
        }
        sequence += batches.Count;
    }

    public void Release()
    {
        foreach (var batch in batches.Concat(idleBatches))
            batch.Release();
        batches.Clear();
        idleBatches.Clear();
        order.Clear();
        isOrderChanged = isChanged = true;
    }

    private void Collect()
    {
        if (!isOrderChanged)
            return;
        isOrderChanged = false;
        order.Clear();
        Walk(canvas.Transform);
    }

    private void Walk(Transform at)
    {
        if (!at.GameObject.ActiveInHierarchy)
            return;
        if (!ReferenceEquals(at, canvas.Transform) && at.GameObject.GetComponent<Canvas>() is { IsActiveAndEnabled: true, IsSortingRoot: true })
            return;
        var components = at.GameObject.Components;
        CanvasItem? own = null;
        for (var i = 0; i < components.Count; i++)
        {
            if (components[i] is not Graphic { IsRunning: true } graphic)
                continue;
            own = graphic.CanvasItem;
            own.DrawIndex = order.Count;
            order.Add(new Entry(own, false));
        }
        for (var i = 0; i < at.ChildCount; i++)
            Walk(at.GetChild(i));
        if (own is not null && at.GameObject.GetComponent<Mask>() != null)
            order.Add(new Entry(own, true));
    }
}
