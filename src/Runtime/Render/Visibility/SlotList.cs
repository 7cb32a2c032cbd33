namespace SrpEngine.Modules;

/// <summary>A set whose members keep their index, so that a walk over it can be spread across frames. Free slots read as null.</summary>
internal sealed class SlotList<T> where T : class
{
    private readonly Dictionary<T, int> slotIndices = [];
    private readonly List<T?> slots = [];
    private readonly Stack<int> freeSlotIndices = [];

    /// <summary>The number of slots, free ones included.</summary>
    public int Count => slots.Count;

    public T? this[int index] => slots[index];

    /// <returns>False if the item is a member already.</returns>
    public bool Add(T item)
    {
        if (slotIndices.ContainsKey(item))
            return false;
        if (!freeSlotIndices.TryPop(out var index))
        {
            index = slots.Count;
            slots.Add(null);
        }
        slots[index] = item;
        slotIndices[item] = index;
        return true;
    }

    /// <returns>False if the item is not a member.</returns>
    public bool Remove(T item)
    {
        if (!slotIndices.Remove(item, out var index))
            return false;
        slots[index] = null;
        freeSlotIndices.Push(index);
        TrimIfEmpty();
        return true;
    }

    public void Clear()
    {
        slotIndices.Clear();
        TrimIfEmpty();
    }

    /// <summary>The members in slot order. They may be added and removed meanwhile.</summary>
    public IEnumerable<T> Members()
    {
        for (var index = 0; index < slots.Count; index++)
        {
            if (slots[index] is { } item)
                yield return item;
        }
    }

    private void TrimIfEmpty()
    {
        if (slotIndices.Count > 0)
            return;
        slots.Clear();
        freeSlotIndices.Clear();
    }
}
