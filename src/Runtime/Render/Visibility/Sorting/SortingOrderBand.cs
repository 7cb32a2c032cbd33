namespace SrpEngine.Modules;

/// <summary>Hands out one sorting order for each key, from a band that wraps around when it is used up.</summary>
internal sealed class SortingOrderBand<TKey>((int Low, int High) range) where TKey : notnull
{
    private readonly Dictionary<TKey, int> sortingOrderDic = [];
    private int sortingOrderInc = range.Low;

    public int OrderOf(TKey key)
    {
        if (sortingOrderDic.TryGetValue(key, out var order))
            return order;
        if (++sortingOrderInc >= range.High)
            sortingOrderInc = range.Low;
        return sortingOrderDic[key] = sortingOrderInc;
    }

    public void Clear()
    {
        sortingOrderDic.Clear();
        sortingOrderInc = range.Low;
    }
}
