using System.Numerics;

namespace Brennik;

// The window of live cells. Script callbacks may throw, destroy cells, or destroy the list itself.
public abstract partial class ListView
{
    /// <summary>Sorted by index.</summary>
    private readonly List<CellData> activeCells = [];

    [ScriptMember] public int ActiveCellsStartIndex { get; private set; }

    /// <summary>The exclusive end of the window.</summary>
    [ScriptMember] public int ActiveCellsEndIndex { get; private set; }

    /// <summary>The live cells, by ascending index.</summary>
    [ScriptMember] public GameObject[] ActiveCells => [.. activeCells.Select(static data => data.Cell)];

    /// <summary>Whether the geometry needs <see cref="GetCellSizeDel"/>.</summary>
    protected virtual bool NeedsCellSizes => false;

    private void RefreshWindow(bool isReload)
    {
        var (start, end) = CalculateCurrentActiveCellRange(ScrollRect.NormalizedPosition);
        start = Math.Clamp(start, 0, CellCount);
        end = Math.Clamp(end, 0, CellCount);
        if (isReload || start != ActiveCellsStartIndex || end != ActiveCellsEndIndex)
        {
            // A cell's callback may restart the game, which has another pool then.
            var pool = GameObjectPool.Instance;
            pool.BeginExchange();
            try
            {
                RecycleCells(start, end, isReload);
                CreateCells(start, end);
            }
            finally
            {
                pool.EndExchange();
            }
            (ActiveCellsStartIndex, ActiveCellsEndIndex) = (start, end);
        }
        if (this == null)
            return;
        foreach (var (cell, index) in activeCells)
        {
            if (cell != null)
                UpdateCell((RectTransform)cell.Transform, index);
        }
    }

    private void RecycleCells(int start, int end, bool isReload)
    {
        for (var i = 0; i < activeCells.Count && this != null;)
        {
            var (cell, index) = activeCells[i];
            if (!isReload && index >= start && index < end && cell != null)
            {
                i++;
                continue;
            }
            activeCells.RemoveAt(i);
            if (cell == null)
                continue;
            if (!isReload)
            {
                cell.Transform.LocalPosition = Vector3.Zero;
                cell.Transform.LocalRotation = Quaternion.Identity;
                cell.Transform.LocalScale = Vector3.One;
            }
            Recycle(index, cell);
        }
    }

    private void Recycle(int index, GameObject cell)
    {
        try
        {
            if (RecycleCellDel is not null)
                RecycleCellDel(index, cell);
            else
                GameObjectPool.Instance.Free(cell);
        }
        catch (Exception e)
        {
            Log.Exception(e, this);
        }
    }

    /// <summary>Fills the gaps of the window. A cell whose callback fails is left out until the window changes again.</summary>
    private void CreateCells(int start, int end)
    {
        var slot = 0;
        // A restart out of a cell's callback suspends the list, whose prefab is gone then.
        for (var index = start; index < end && this != null && !SuspendedState.ShownValue(this); index++)
        {
            if ((slot < activeCells.Count && activeCells[slot].Index == index) || TryCreateCell(slot, index))
                slot++;
        }
    }

    private bool TryCreateCell(int slot, int index)
    {
        try
        {
            var cell = GetCellDel?.Invoke(index);
            if (this == null)
            {
                // The cell would have been destroyed along with the list, had it become its child.
                Destroy(cell);
                return false;
            }
            if (cell == null)
                throw new InvalidOperationException($"The list '{Name}' got no cell for the index {index}.");
            var rect = cell.GetOrAddComponent<RectTransform>();
            rect.SetParent(ScrollContent, keepWorldTransform: false);
            LayoutCell(rect, index);
            activeCells.Insert(slot, new CellData(cell, index));
            return true;
        }
        catch (Exception e)
        {
            Log.Exception(e, this);
            return false;
        }
    }

    private readonly record struct CellData(GameObject Cell, int Index);
}
