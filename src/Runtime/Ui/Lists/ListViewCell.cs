/// <summary>A cell of a <see cref="RecyclingList"/> that a script function refreshes.</summary>
[ScriptType]
public class ListViewCell : RecyclingCell
{
    [NotSaved, ScriptMember] public RefreshCell? refreshCell;

    [OutlivesUse] private RefreshCell? refreshThroughSource;
    [OutlivesUse] private ListViewSimpleDelegate? source;

    /// <summary>Fills the cell again.</summary>
    [ScriptType("ListViewCell.RefreshCell")]
    public delegate void RefreshCell();

    public override void RefreshCellView() => Events.CallEach(refreshCell, 0, static (refresh, _) => refresh());

    /// <summary>Routes refreshes to a data source. The delegate is made once per cell, so that scrolling doesn't allocate.</summary>
    internal void RefreshThrough(ListViewSimpleDelegate dataSource)
    {
        source = dataSource;
        refreshCell = refreshThroughSource ??= () => source.Refresh(this, DataIndex, CellIndex);
    }
}
