namespace Engine;

// The window of active cells and the pool of idle ones. The data source may throw, destroy cells, or destroy the list itself.
public sealed partial class RecyclingList
{
    /// <summary>Sorted by data index.</summary>
    private readonly List<RecyclingCell> activeCells = [];

    private readonly List<RecyclingCell> idleCells = [];

    /// <summary>The idle cell that was last handed to the data source, to be taken back if that fails.</summary>
    private RecyclingCell? lentCell;

    /// <summary>The first visible data index.</summary>
    [ScriptMember] public int StartDataIndex { get; private set; }

    /// <summary>The exclusive end of the visible data indices.</summary>
    [ScriptMember] public int EndDataIndex { get; private set; }

    /// <summary>The visible cells, by ascending data index.</summary>
    [ScriptMember] public RecyclingCell[] ActiveCells => [.. activeCells];

    /// <summary>An idle instance of a prefab, or a new one, for the data source to fill and return.</summary>
    [ScriptMember]
    public RecyclingCell GetCellView(RecyclingCell prefab)
    {
        var cell = TakeIdle(prefab);
        if (cell == null)
        {
            cell = Instantiate(prefab, Content);
            cell.Prefab = prefab;
        }
        cell.GameObject.SetActive(true);
        return lentCell = cell;
    }

    /// <summary>Has every visible cell show its data again, without measuring or moving anything.</summary>
    [ScriptMember]
    public void RefreshActiveCellViews()
    {
        foreach (var cell in ActiveCells)
            cell.OrNull()?.Call(static component => ((RecyclingCell)component).RefreshCellView());
    }

    private RecyclingCell? TakeIdle(RecyclingCell prefab)
    {
        for (var i = idleCells.Count - 1; i >= 0; i--)
        {
            var cell = idleCells[i];
            if (cell != null && cell.Prefab != prefab)
                continue;
            idleCells.RemoveAt(i);
            if (cell != null)
                return cell;
        }
        return null;
    }

    private void UpdateWindow()
    {
        if (isUpdating || NumberOfCells == 0)
            return;
        var position = ScrollPosition;
        var (start, end) = (IndexAt(position), IndexAt(position + ViewLength) + 1);
        // A cell that only begins at the viewport's far edge isn't visible.
        if (end - 1 > start && offsets[end - 1] >= position + ViewLength)
            end--;
        if (start == StartDataIndex && end == EndDataIndex)
            return;
        isUpdating = true;
        RecycleOutside(start, end);
        var slot = 0;
        // A restart out of a cell's callback suspends the list, whose prefab is gone then.
        for (var index = start; index < end && this != null && !SuspendedState.ShownValue(this); index++)
        {
            if ((slot < activeCells.Count && activeCells[slot].DataIndex == index) || TryAddCell(slot, index))
                slot++;
        }
        isUpdating = false;
    }

    /// <summary>The last cell that begins at or before a distance, found by binary search.</summary>
    private int IndexAt(float distance)
    {
        var found = offsets.BinarySearch(distance);
        return Math.Clamp(found >= 0 ? found : ~found - 1, 0, NumberOfCells - 1);
    }

    private void RecycleOutside(int start, int end)
    {
        (StartDataIndex, EndDataIndex) = (start, end);
        for (var i = activeCells.Count - 1; i >= 0; i--)
        {
            var cell = activeCells[i];
            if (cell != null && cell.DataIndex >= start && cell.DataIndex < end)
                continue;
            activeCells.RemoveAt(i);
            Recycle(cell);
        }
    }

    private void Recycle(RecyclingCell? cell)
    {
        if (cell == null)
            return;
        cell.GameObject.SetActive(false);
        if (cell.Prefab != null)
        {
            idleCells.Add(cell);
            cell.GameObject.Free();
        }
        else
        {
            Destroy(cell.GameObject);
        }
    }

    private bool TryAddCell(int slot, int index)
    {
        lentCell = null;
        try
        {
            var cell = Source?.GetCellView(this, index, index);
            if (this == null)
                return false;
            if (cell == null)
                throw new InvalidOperationException($"The list '{Name}' got no cell for the data index {index}.");
            cell.DataIndex = cell.CellIndex = index;
            if (cell.Transform.Parent != Content)
                cell.Transform.SetParent(Content, keepWorldTransform: false);
            Place(cell.RectTransform, offsets[index], CellLength(index), Padding);
            activeCells.Insert(slot, cell);
            return true;
        }
        catch (Exception e)
        {
            Log.Exception(e, this);
            Recycle(lentCell);
            return false;
        }
    }
}
