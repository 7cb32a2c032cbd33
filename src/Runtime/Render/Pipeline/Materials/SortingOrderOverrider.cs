namespace Brennik;

/// <summary>Gives all renderers on its object and below it the same sorting order.</summary>
[ScriptType]
public sealed class SortingOrderOverrider : Behaviour
{
    private Renderer[] renderers = [];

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
        foreach (var renderer in renderers)
        {
            if (renderer != null)
                renderer.SortingOrder = SortingOrder;
        }
    }

    protected override void OnCreate()
    {
        renderers = GetComponentsInChildren<Renderer>(includeInactive: true);
        UpdateSortingOrder();
    }
}
