using System.Numerics;

namespace Brennik;

/// <summary>
/// The base of virtualised lists on a scroll view: only the cells of the visible window exist, and scripts supply them through
/// callbacks. Subclasses provide the geometry.
/// </summary>
[ScriptType("Brennik.ListView")]
[CallbackOrder(ScrollRect.FollowerOrder)]
public abstract partial class ListView : Behaviour, IBeginDragHandler, IEndDragHandler
{
    [Saved] internal ScrollRect? scrollRect;

    private bool refreshSize;
    private bool refreshData;
    private bool refreshActive;
    private Action? refreshCallback;
    private bool draging;

    /// <summary>The size that the cells need.</summary>
    private Vector2 cellsSize;

    /// <summary>The viewport's size when the content was last fitted to it; null before the first reload.</summary>
    private Vector2? fittedView;

    /// <summary>Returns the cell object for an index.</summary>
    [ScriptType("Brennik.ListView.GetCellDelegate")]
    public delegate GameObject? GetCellDelegate(int index);

    /// <summary>Returns the number of cells.</summary>
    [ScriptType("Brennik.ListView.CellCountDelegate")]
    public delegate int CellCountDelegate();

    /// <summary>Returns the width and height of one cell.</summary>
    [ScriptType("Brennik.ListView.GetCellSizeDelegate")]
    public delegate Vector2 GetCellSizeDelegate(int index);

    /// <summary>Takes back a cell that has left the window.</summary>
    [ScriptType("Brennik.ListView.RecycleCellDelegate")]
    public delegate void RecycleCellDelegate(int index, GameObject cell);

    [ScriptMember] public GetCellDelegate? GetCellDel { get; set; }

    [ScriptMember] public CellCountDelegate? CellCountDel { get; set; }

    [ScriptMember] public GetCellSizeDelegate? GetCellSizeDel { get; set; }

    /// <summary>Without this callback, cells go back to the <see cref="GameObjectPool"/>.</summary>
    [ScriptMember] public RecycleCellDelegate? RecycleCellDel { get; set; }

    /// <summary>The number of cells at the last reload.</summary>
    public int CellCount { get; private set; }

    public ScrollRect ScrollRect
    {
        get
        {
            if (scrollRect == null)
                scrollRect = GetComponent<ScrollRect>();
            return scrollRect != null ? scrollRect : throw new InvalidOperationException($"The list '{Name}' has no scroll view.");
        }
    }

    public RectTransform ScrollContent =>
        ScrollRect.Content != null ? ScrollRect.Content : throw new InvalidOperationException($"The scroll view of '{Name}' has no content.");

    public RectTransform ScrollView => ScrollRect.View;

    /// <summary>Whether cell positions count upwards from the bottom of the content instead of downwards from its top.</summary>
    public virtual bool StartsAtBottom => false;

    /// <summary>How much larger than the viewport the content is.</summary>
    protected Vector2 ScrollRange => ScrollContent.Rect.Size - ScrollView.Rect.Size;

    /// <summary>Rebuilds the list from the callbacks in the next frame step.</summary>
    /// <param name="callback">Called once the cells exist; it replaces one that is still pending.</param>
    [ScriptMember]
    public void Reload(Action? callback = null)
    {
        refreshCallback = callback;
        refreshSize = refreshData = true;
    }

    [ScriptMember] public virtual void OnBeginDrag(PointerEventData data) => draging = true;

    [ScriptMember] public virtual void OnEndDrag(PointerEventData data) => draging = false;

    protected abstract Vector2 CalculateContentSize(int cellCount);

    /// <summary>Whether cells that make this content are more than a line or a point.</summary>
    private protected virtual bool HaveCellsSize(Vector2 content) => content is { X: > 0f, Y: > 0f };

    /// <summary>What <see cref="CalculateContentSize"/> would return now that the viewport has changed, without asking for cell sizes again.</summary>
    protected virtual Vector2 ContentSizeAfterResize(Vector2 size) => size;

    /// <summary>The window of indices that a normalised scroll position shows; the end is exclusive, and neither is clamped.</summary>
    protected abstract (int Start, int End) CalculateCurrentActiveCellRange(Vector2 position);

    /// <summary>Positions and sizes a cell inside the content.</summary>
    protected abstract void LayoutCell(RectTransform cell, int index);

    /// <summary>A cell's offset from the start of the content.</summary>
    protected abstract Vector2 GetCellPositionAtIndex(int index);

    /// <summary>Called for every live cell after each refresh of the window.</summary>
    protected virtual void UpdateCell(RectTransform cell, int index)
    {
    }

    /// <summary>Called every frame while the list is neither dragged nor jumping.</summary>
    protected virtual void UpdateSnapping()
    {
    }

    protected override void OnEnable()
    {
        ScrollRect.ValueChanged.Add(OnScrolled);
        ScrollRect.ViewResized += FollowViewSize;
        refreshActive = true;
    }

    protected override void OnFreed() => (jumpIndex, arrival) = (NoJump, null);

    protected override void OnDisable()
    {
        // A disabled list gets no end-of-drag event.
        draging = false;
        scrollRect.OrNull()?.ValueChanged.Remove(OnScrolled);
        scrollRect.OrNull()?.ViewResized -= FollowViewSize;
    }

    protected override void OnFrame()
    {
        if (!TryRefreshSize())
            return;
        if (IsJumping)
            StepJump();
        else if (!draging && !ScrollRect.IsDragging)
            UpdateSnapping();
        RefreshData();
    }

    protected override void OnLateFrame()
    {
        if (!TryRefreshSize())
            return;
        if (IsJumping && jumpSpeed <= 0f)
            StepJump();
        RefreshData();
    }

    private void OnScrolled(Vector2 position) => refreshActive = true;

    /// <returns>False if a callback has destroyed the list.</returns>
    private bool TryRefreshSize()
    {
        if (!refreshSize)
        {
            FollowViewSize();
            return true;
        }
        if (CellCountDel is null || GetCellDel is null || (NeedsCellSizes && GetCellSizeDel is null))
            throw new InvalidOperationException($"The list '{Name}' was reloaded before all of its callbacks were set.");

        // Flags are cleared before callbacks run, so that those can ask for another reload.
        refreshSize = false;
        var size = Vector2.Zero;
        try
        {
            CellCount = Math.Max(RecyclingList.CheckCount(CellCountDel()), 0);
            size = CalculateContentSize(CellCount);
            if (CellCount > 0 && !HaveCellsSize(size))
                Log.Warning($"The cells of the list '{Name}' have no size: set its cellSize, pageSize or GetCellSizeDel.", this);
        }
        catch (Exception e)
        {
            Log.Exception(e, this);
            CellCount = 0;
        }
        if (this == null)
            return false;
        if (!size.Equals(cellsSize))
            arrival = null;
        FitContent(size);
        return true;
    }

    /// <summary>Lays the cells out again, for a list that was filled before its window had its size, or whose window was resized.</summary>
    private void FollowViewSize()
    {
        if (fittedView is not { } fitted || fitted.Equals(ScrollView.Rect.Size))
            return;
        if (!IsJumping && arrival is { } last && last.Position.Equals(ScrollContent.AnchoredPosition))
            JumpToIndex(last.Index, last.Offset);
        arrival = null;
        FitContent(ContentSizeAfterResize(cellsSize));
        foreach (var (cell, index) in activeCells)
        {
            if (cell != null)
                LayoutCell((RectTransform)cell.Transform, index);
        }
        refreshActive = true;
    }

    /// <summary>Sizes the content about its centre. The view keeps its distance from the list's start, where a new list begins.</summary>
    private void FitContent(Vector2 size)
    {
        var content = ScrollContent;
        var view = ScrollView.Rect.Size;
        var towardsEnd = new Vector2(-1f, StartsAtBottom ? -1f : 1f);
        var oldRange = content.Rect.Size - (fittedView ?? view);
        var scrolled = fittedView is null ? Vector2.Zero : oldRange / 2f + content.AnchoredPosition * towardsEnd;
        (cellsSize, fittedView) = (size, view);
        var destination = scrolled + (ScrollRect.Scrolled - ScrollRect.Destination) * towardsEnd;

        content.AnchorMin = content.AnchorMax = content.Pivot = new Vector2(0.5f);
        content.SizeDelta = Vector2.Max(size, view);
        var range = ScrollRange;
        // Beyond a new end there are no cells to show, but a drag may have pulled the content past its old one.
        var pulled = Vector2.Max(scrolled - Vector2.Max(oldRange, Vector2.Zero), Vector2.Zero);
        scrolled = Vector2.Min(scrolled, range + pulled);
        ScrollRect.ShiftContent((scrolled - range / 2f) * towardsEnd - content.AnchoredPosition);
        ScrollRect.Destination = ScrollRect.Scrolled + (scrolled - destination) * towardsEnd;
    }

    private void RefreshData()
    {
        if (!refreshData && !refreshActive)
            return;
        var (isReload, callback) = (refreshData, refreshSize ? null : refreshCallback);
        refreshActive = false;
        // A reload requested since the cells were counted stays pending, with its callback, until they are counted again.
        if (!refreshSize)
            (refreshData, refreshCallback) = (false, null);
        RefreshWindow(isReload);
        if (this != null)
            callback.Raise();
    }
}
