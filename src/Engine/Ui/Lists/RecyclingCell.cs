namespace Engine;

/// <summary>The base of the cells of a <see cref="RecyclingList"/>.</summary>
[ScriptType("ScrollList.RecyclingCell")]
public class RecyclingCell : UiBehaviour
{
    /// <summary>The index of the data that the cell shows.</summary>
    [ScriptMember] public int DataIndex { get; set; }

    [ScriptMember] public int CellIndex { get; set; }

    /// <summary>The prefab that the cell is an instance of; null for one that the data source made itself.</summary>
    internal RecyclingCell? Prefab { get; set; }

    /// <summary>Called by <see cref="RecyclingList.RefreshActiveCellViews"/>, for the cell to show its data again.</summary>
    [ScriptMember]
    public virtual void RefreshCellView()
    {
    }
}
