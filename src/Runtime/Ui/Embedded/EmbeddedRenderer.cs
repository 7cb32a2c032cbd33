/// <summary>A renderer that a model or effect draws inside the UI. Its own layer, order and visibility return when it leaves.</summary>
internal sealed class EmbeddedRenderer(Renderer renderer)
{
    private readonly Override<GameObject, int> layer = new(GameObject.LayerState);
    private readonly Override<Renderer, int> sortingOrder = new(Renderer.SortingOrderState);
    private readonly Override<Renderer, bool> hidden = new(Renderer.HiddenState);
    private readonly OverrideSet look = new();
    private Material[] below = [];
    private Material[] shown = [];

    public Renderer Renderer { get; } = renderer;

    /// <summary>The authored rank among the renderers of the model or effect.</summary>
    public int Rank { get; init; } = Renderer.SortingOrderState.OwnValue(renderer);

    /// <summary>
    /// Variants of the materials, for what the UI changes in them. They lie over all else that changes the renderer's look, so its own
    /// materials know nothing of the UI, and neither does a clone. Empty slots are null.
    /// </summary>
    public ReadOnlySpan<Material> Variants => shown;

    public static void SortByRank(List<EmbeddedRenderer> items) => items.Sort(static (a, b) => a.Rank.CompareTo(b.Rank));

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

    public void SetLayer(int value) => layer.Set(Renderer.GameObject, value);

    public void Hide(bool isHidden)
    {
        if (isHidden)
            hidden.Set(Renderer, true);
        else
            hidden.Clear();
    }

    /// <summary>Makes new variants if something else has changed the materials since the last call.</summary>
    /// <param name="owner">The graphic that has taken the renderer in. Of nested ones, only the nearest changes materials.</param>
    /// <returns>Whether it did.</returns>
    public bool FollowMaterials(EmbeddedGraphic owner)
    {
        if (Renderer == null || (Renderer.MaterialsState.ShownValue(Renderer) == shown && look.ValueBelow(Renderer.MaterialsState, Renderer) == below))
            return false;
        ReleaseMaterials();
        if (Renderer.GetComponentInParent<EmbeddedGraphic>(includeInactive: true) != owner)
            return false;
        below = Renderer.MaterialsState.ShownValue(Renderer);
        shown = Array.ConvertAll(below, static material => material != null ? Material.DerivedFrom(material) : null!);
        look.Set(Renderer.MaterialsState, Renderer, shown);
        return true;
    }

    public void ReleaseMaterials()
    {
        look.Clear();
        foreach (var variant in shown)
            EngineObject.Destroy(variant);
        shown = below = [];
    }

    public void Release()
    {
        ReleaseMaterials();
        layer.Clear();
        sortingOrder.Clear();
        hidden.Clear();
    }
}
