/// <summary>A data source for a <see cref="RecyclingList"/> whose every answer comes from a script function.</summary>
[ScriptType]
public sealed class ListViewDelegate : IRecyclingListSource
{
    [ScriptMember] public NumberOfCellsDelegate? numberOfCellsDel;
    [ScriptMember] public CellViewSizeDelegate? cellViewSizeDel;
    [ScriptMember] public CellViewDelegate? cellViewDel;

    [ScriptMember]
    public ListViewDelegate()
    {
    }

    /// <summary>Returns the number of cells.</summary>
    [ScriptType("ListViewDelegate.NumberOfCellsDelegate")]
    public delegate int NumberOfCellsDelegate();

    /// <summary>Returns a cell's length along the scroll axis.</summary>
    [ScriptType("ListViewDelegate.CellViewSizeDelegate")]
    public delegate int CellViewSizeDelegate(int dataIndex);

    /// <summary>Returns the filled cell for a data index.</summary>
    [ScriptType("ListViewDelegate.CellViewDelegate")]
    public delegate RecyclingCell? CellViewDelegate(RecyclingList scroller, int dataIndex, int cellIndex);

    [ScriptMember] public int GetNumberOfCells(RecyclingList? scroller) => numberOfCellsDel?.Invoke() ?? 0;

    [ScriptMember]
    public float GetCellViewSize(RecyclingList? scroller, int dataIndex) =>
        cellViewSizeDel?.Invoke(dataIndex) ?? throw new InvalidOperationException("The list's data source has no cellViewSizeDel.");

    [ScriptMember]
    public RecyclingCell? GetCellView(RecyclingList scroller, int dataIndex, int cellIndex) => cellViewDel?.Invoke(scroller, dataIndex, cellIndex);
}
