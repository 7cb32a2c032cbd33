namespace Engine;

/// <summary>
/// The picture of a canvas and of those below it that have no order of their own: its graphics from back to front, joined into
/// as few draws as possible.
/// </summary>
internal sealed partial class CanvasBatcher(Canvas canvas)
{
    private readonly List<Entry> order = [];
    private readonly List<CanvasBatch> batches = [];
    private bool isOrderChanged = true;
    private bool isChanged = true;
    private bool isMoved = true;

    /// <param name="Item">What is drawn.</param>
    /// <param name="IsPop">Drawn a second time, to take off the mask that it put on.</param>
    private readonly record struct Entry(CanvasItem Item, bool IsPop);

    /// <summary>The one that gives the picture its place and order.</summary>
    public Canvas Canvas => canvas;

    public List<CanvasBatch> Batches => batches;

    /// <summary>The place of the first batch among all that canvases draw: who comes later covers the others.</summary>
    public int Sequence { get; private set; }

    public void MarkOrderChanged() => isOrderChanged = isChanged = true;

    public void MarkChanged() => isChanged = true;

    /// <summary>The canvas itself has another place, layer or order.</summary>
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

    /// <summary>Draws anew what has changed.</summary>
    /// <param name="sequence">The place of the first batch among all that canvases draw; counted on to the next canvas's.</param>
    public void Update(ref int sequence)
    {
        if (isChanged)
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
            _ = canvas.Transform.LocalToWorld; // read again, so that the next movement is noticed
            for (var i = 0; i < batches.Count; i++)
                batches[i].Place(canvas, sequence + i);
        }
        sequence += batches.Count;
    }

    public void Release()
    {
        foreach (var batch in batches)
            batch.Release();
        batches.Clear();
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
        if (own is not null && at.GameObject.GetComponent<Mask>() is not null)
            order.Add(new Entry(own, true));
    }
}
