/// <summary>Feeds the <see cref="RecyclingList"/> on its object with instances of one prefab, which a script function fills.</summary>
[ScriptType]
public sealed class ListViewSimpleDelegate : Behaviour, IRecyclingListSource
{
    private const float SizeWithoutPrefab = 10f;

    private RecyclingList? scroller;

    /// <summary>Returns the number of cells.</summary>
    [ScriptType("ListViewSimpleDelegate.NumberOfCellsDelegate")]
    public delegate int NumberOfCellsDelegate();

    /// <summary>Returns a cell's length along the scroll axis.</summary>
    [ScriptType("ListViewSimpleDelegate.CellSizeDelegate")]
    public delegate int CellSizeDelegate(int dataIndex);

    /// <summary>Fills a cell for a data index.</summary>
    [ScriptType("ListViewSimpleDelegate.CellRefreshDelegate")]
    public delegate void CellRefreshDelegate(ListViewCell cell, int dataIndex, int cellIndex);

    [Saved("cellPrefab"), ScriptMember] public ListViewCell? CellPrefab { get; set; }

    [ScriptMember] public NumberOfCellsDelegate? NumberOfCellsDel { get; set; }

    /// <summary>Without this callback, or when it fails, cells have the prefab's size.</summary>
    [ScriptMember] public CellSizeDelegate? CellSizeDel { get; set; }

    [ScriptMember] public CellRefreshDelegate? CellRefreshDel { get; set; }

    [ScriptMember] public int GetNumberOfCells(RecyclingList? list) => NumberOfCellsDel?.Invoke() ?? 0;

    [ScriptMember]
    public float GetCellViewSize(RecyclingList? list, int dataIndex)
    {
        try
        {
            if (CellSizeDel is not null)
                return CellSizeDel(dataIndex);
        }
        catch (Exception e)
        {
            Log.Exception(e, this);
        }
        if (CellPrefab == null)
            return SizeWithoutPrefab;
        var cellPrefabRect = CellPrefab.RectTransform.Rect;
        return scroller != null && scroller.Direction == ScrollAxis.Horizontal ? cellPrefabRect.Width : cellPrefabRect.Height;
    }

    [ScriptMember]
    public RecyclingCell? GetCellView(RecyclingList list, int dataIndex, int cellIndex)
    {
        var cell = (ListViewCell)list.GetCellView(CellPrefab!);
        (cell.DataIndex, cell.CellIndex) = (dataIndex, cellIndex);
        cell.RefreshThrough(this);
        Refresh(cell, dataIndex, cellIndex);
        return cell;
    }

    /// <summary>A new instance of the prefab, for scripts that build cells themselves.</summary>
    [ScriptMember] public ListViewCell CreateCell() => Instantiate(CellPrefab!);

    internal void Refresh(ListViewCell cell, int dataIndex, int cellIndex) =>
        Events.CallEach(CellRefreshDel, (cell, dataIndex, cellIndex), static (refresh, at) => refresh(at.cell, at.dataIndex, at.cellIndex));

    protected override void OnCreate()
    {
        scroller = GetComponent<RecyclingList>();
        scroller.OrNull()?.Source = this;
    }
}
