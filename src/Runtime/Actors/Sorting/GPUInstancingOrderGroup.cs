namespace Brennik;

/// <summary>Gives the instanced meshes of all models of one name one band of sorting orders, which keeps their draws together.</summary>
public static class GPUInstancingOrderGroup
{
    private static readonly PerGame<SortingOrderBands> Bands = new(static () => new SortingOrderBands(bandWidth: 3));

    /// <summary>Call this once for each model: every call adds the offset.</summary>
    public static void RefreshRenderOrder(GameObject gameObject, MeshRenderer?[]? renderer)
    {
        if (renderer is not null)
            Bands.Value.Offset(ObjectNameMgr.Instance.GetObjectName(gameObject), renderer);
    }
}
