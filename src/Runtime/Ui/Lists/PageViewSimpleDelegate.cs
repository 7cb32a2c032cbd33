using Brennik;

/// <summary>Feeds the <see cref="ListView"/> on its object with pooled instances of one prefab, which a script function fills.</summary>
[ScriptType]
public sealed class PageViewSimpleDelegate : Behaviour, IEndDragHandler
{
    /// <summary>The horizontal speed, in units per second, above which a released drag counts as a flick.</summary>
    private const float FlickSpeed = 5f;

    public GameObject? cellPrefab;

    /// <summary>Makes every flick turn a <see cref="PageView"/> by one page.</summary>
    public bool highSensitivity;

    [Saved] internal ScrollRect? scrollRect;

    private ListView? listView;

    /// <summary>Returns the number of cells.</summary>
    [ScriptType("PageViewSimpleDelegate.NumberOfCellsDelegate")]
    public delegate int NumberOfCellsDelegate();

    /// <summary>Fills a cell for an index.</summary>
    [ScriptType("PageViewSimpleDelegate.CellRefreshDelegate")]
    public delegate void CellRefreshDelegate(int index, GameObject cell);

    /// <summary>Called before a cell returns to the pool.</summary>
    [ScriptType("PageViewSimpleDelegate.CellRecycleDelegate")]
    public delegate void CellRecycleDelegate(int index, GameObject cell);

    [ScriptMember] public NumberOfCellsDelegate? NumberOfCellsDel { get; set; }

    [ScriptMember] public CellRefreshDelegate? CellRefreshDel { get; set; }

    [ScriptMember] public CellRecycleDelegate? CellRecycleDel { get; set; }

    public void OnEndDrag(PointerEventData data)
    {
        if (!highSensitivity || listView is not PageView { IsJumping: false } pages)
            return;
        var speed = (scrollRect != null ? scrollRect : pages.ScrollRect).Velocity.X;
        if (MathF.Abs(speed) > FlickSpeed)
            pages.JumpToIndex(pages.ActiveCellsMiddleIndex - MathF.Sign(speed), offset: 0f, speed: 1f);
    }

    protected override void OnCreate()
    {
        listView = GetComponent<ListView>();
        if (listView == null)
            return;
        listView.CellCountDel = () => NumberOfCellsDel?.Invoke() ?? 0;
        listView.GetCellDel = GetCell;
        listView.RecycleCellDel = RecycleCell;
    }

    private GameObject? GetCell(int index)
    {
        var cell = GameObjectPool.Instance.Spawn(cellPrefab!, listView!.ScrollContent);
        if (cell != null)
            Events.CallEach(CellRefreshDel, (index, cell), static (refresh, at) => refresh(at.index, at.cell));
        return cell;
    }

    private void RecycleCell(int index, GameObject cell)
    {
        Events.CallEach(CellRecycleDel, (index, cell), static (recycle, at) => recycle(at.index, at.cell));
        if (cell != null)
            GameObjectPool.Instance.Free(cell);
    }
}
