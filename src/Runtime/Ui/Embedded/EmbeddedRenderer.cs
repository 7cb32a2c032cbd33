using Brennik;
using SrpEngine.Modules;

/// <summary>A renderer that a model or effect draws inside the UI. Its own layer, order, visibility and materials return when it leaves.</summary>
internal sealed class EmbeddedRenderer
{
    private const int BestQualityLevel = 0;

    private Override<GameObject, int> layer = new(GameObject.LayerState);
    private readonly Override<Renderer, int> sortingOrder;
    private readonly Override<Renderer, Views> hidden = new(Renderer.HiddenState);
    private readonly Override<QualityControlActive, int> quality = new(QualityControlActive.OverrideLevelState);
    private readonly PooledReference<Renderer> use;

    /// <param name="renderer">The renderer.</param>
    /// <param name="write">Writes to a stand-in for one of its materials what the UI changes in that.</param>
    /// <param name="orderRank">The order that a graphic of a higher rank gives the renderer lies over that of another one around it.</param>
    public EmbeddedRenderer(Renderer renderer, Action<Material> write, int orderRank = 0)
    {
        sortingOrder = new Override<Renderer, int>(Renderer.SortingOrderState, orderRank);
        (Renderer, Rank, use) = (renderer, Renderer.SortingOrderState.OwnValue(renderer), new PooledReference<Renderer>(renderer));
        Materials = new MaterialLayer(
            (material, _) =>
            {
                var standIn = Material.StandInFor(material);
                write(standIn);
                return standIn;
            },
            MaterialRank.Window);
    }

    public Renderer Renderer { get; }

    /// <summary>False once a pool has taken the renderer back, or it was destroyed.</summary>
    public bool IsInUse => use.Target != null;

    /// <summary>The authored rank among the renderers of the model or effect.</summary>
    public int Rank { get; init; }

    /// <summary>The effect that it is a part of, if an attach point has loaded one.</summary>
    public SRPEffect? Effect { get; private set; }

    public MaterialLayer Materials { get; }

    /// <summary>Gives each distinct rank of a sorted list the next sorting order, staying below the band's top order.</summary>
    /// <returns>The number of ranks beyond the first.</returns>
    public static int AssignOrders(List<EmbeddedRenderer> sorted, int order, int maxOrder, int offset = 0)
    {
        var steps = 0;
        var previous = sorted.Count > 0 ? sorted[0].Rank : 0;
        foreach (var item in sorted)
        {
            if (item.Renderer == null)
                continue;
            if (item.Rank != previous)
                steps++;
            previous = item.Rank;
            item.sortingOrder.Set(item.Renderer, Math.Min(order + steps, maxOrder - 1) + offset);
        }
        return steps;
    }

    /// <summary>Moves the renderer to a layer, over what other graphics around it have set before.</summary>
    /// <param name="value">The layer.</param>
    /// <param name="isForced">Also over what those set later.</param>
    public void SetLayer(int value, bool isForced = false)
    {
        layer.Clear();
        layer = new Override<GameObject, int>(GameObject.LayerState, rank: isForced ? 1 : 0);
        layer.Set(Renderer.GameObject, value);
    }

    public void ResetLayer() => layer.Clear();

    /// <summary>Shows what an attach point has loaded at full quality.</summary>
    public void ShowAtBest(GameObject loaded)
    {
        if (loaded.GetComponentInChildren<QualityControlActive>(includeInactive: true) is { } control)
            quality.Set(control, BestQualityLevel);
        Effect = loaded.GetComponentInChildren<SRPEffect>(includeInactive: true);
        Effect.OrNull()?.DisableOptimizeInUI();
    }

    public void Hide(bool isHidden)
    {
        if (isHidden)
            hidden.Set(Renderer, Views.All);
        else
            hidden.Clear();
    }

    public void Release()
    {
        Materials.Clear();
        layer.Clear();
        sortingOrder.Clear();
        hidden.Clear();
        quality.Clear();
    }
}
