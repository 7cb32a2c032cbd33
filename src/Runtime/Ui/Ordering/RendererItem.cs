/// <summary>A renderer and its authored rank among the renderers of a model or effect.</summary>
internal readonly record struct RendererItem(Renderer Renderer, int Order)
{
    public static void Sort(List<RendererItem> items) => items.Sort(static (a, b) => a.Order.CompareTo(b.Order));

    /// <summary>Gives each distinct rank of a sorted list the next sorting order, staying below the band's top order.</summary>
    /// <returns>The number of ranks beyond the first.</returns>
    public static int AssignOrders(List<RendererItem> sorted, int order, int maxOrder, int offset = 0)
    {
        var steps = 0;
        var previous = sorted.Count > 0 ? sorted[0].Order : 0;
        foreach (var (renderer, rank) in sorted)
        {
            if (renderer == null)
                continue;
            if (rank != previous)
                steps++;
            previous = rank;
            renderer.SortingOrder = Math.Min(order + steps, maxOrder - 1) + offset;
        }
        return steps;
    }
}
