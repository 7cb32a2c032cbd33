namespace Brennik;

/// <summary>Gives all renderers on its object and below it the same sorting order.</summary>
[ScriptType]
public sealed class SortingOrderOverrider : Behaviour
{
    private readonly Descendants<Renderer> renderers;
    private Renderer[] ordered = [];

    public SortingOrderOverrider() => renderers = new Descendants<Renderer>(this);

    [Saved("sortingOrder"), ScriptMember]
    public int SortingOrder
    {
        get;
        set
        {
            field = value;
            UpdateSortingOrder();
        }
    }

    public void UpdateSortingOrder()
    {
        ordered = renderers.All;
        foreach (var renderer in ordered)
            renderer.OrNull()?.SortingOrder = SortingOrder;
    }

    protected override void OnCreate() => UpdateSortingOrder();

    /// <summary>Renderers that have joined get the order; scripts may have given the others one of their own.</summary>
    protected override void OnFrame()
    {
        if (ReferenceEquals(ordered, renderers.All))
            return;
        foreach (var renderer in renderers.All.Except(ordered))
            renderer.SortingOrder = SortingOrder;
        ordered = renderers.All;
    }
}
