namespace Engine;

/// <summary>The data source of a <see cref="RecyclingList"/>.</summary>
[ScriptType("ScrollList.IRecyclingListSource")]
public interface IRecyclingListSource
{
    int GetNumberOfCells(RecyclingList list);

    /// <summary>A cell's length along the scroll axis.</summary>
    float GetCellViewSize(RecyclingList list, int dataIndex);

    /// <summary>Returns a filled cell, usually one from <see cref="RecyclingList.GetCellView"/>.</summary>
    /// <param name="list">The list that asks.</param>
    /// <param name="dataIndex">The index of the data to show.</param>
    /// <param name="cellIndex">The cell's position in the list, which equals the data index, since lists don't loop.</param>
    RecyclingCell? GetCellView(RecyclingList list, int dataIndex, int cellIndex);
}
