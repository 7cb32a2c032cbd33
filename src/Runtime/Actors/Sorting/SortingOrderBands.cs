namespace Brennik;

/// <summary>Gives each name a band of sorting orders, so that objects of one kind sort together and different kinds never interleave.</summary>
internal sealed class SortingOrderBands(int bandWidth)
{
    private const int FirstOrder = -30000;
    private const int LastOrder = 29999;

    private readonly Dictionary<string, int> groupOrder = [];
    private int curOrder;

    /// <summary>Adds the name's offset to the sorting orders that the renderers have.</summary>
    public void Offset(string name, IEnumerable<Renderer?> renderers)
    {
        if (!groupOrder.TryGetValue(name, out var offset))
        {
            groupOrder[name] = offset = curOrder;
            curOrder = curOrder + bandWidth > LastOrder ? FirstOrder : curOrder + bandWidth;
        }

        foreach (var renderer in renderers)
        {
            if (renderer != null)
                Renderer.SortingOrderState.Drive(renderer, Renderer.SortingOrderState.OwnValue(renderer) + offset);
        }
    }

    public void Clear()
    {
        curOrder = 0;
        groupOrder.Clear();
    }
}
