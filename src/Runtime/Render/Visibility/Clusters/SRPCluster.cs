namespace SrpEngine.Cluster;

/// <summary>Hands a scene's clusters to the cluster renderer. Of several, the one enabled last is drawn.</summary>
[ScriptOpen]
public sealed class SRPCluster : Behaviour
{
    public ClusterData? clusterData;

    /// <summary>The reflection probes that came with the map, also those that are off.</summary>
    private ReflectionProbe[]? probes;

    private ClusterData? handedOver;
    private bool isDirty;

    // Other probes may come into the scene long before its map is first shown.
    static SRPCluster() => Scenes.Built += FindProbes;

    public void SetDirty(bool isRefreshNow)
    {
        isDirty = true;
        if (isRefreshNow)
            TryRefresh();
    }

    /// <summary>Hands the data over or withdraws it, but never that of another scene.</summary>
    public void TryRefresh()
    {
        if (!isDirty)
            return;
        isDirty = false;
        var withdrawn = handedOver;
        handedOver = IsActiveAndEnabled ? clusterData.OrNull() : null;
        if (handedOver != null || ReferenceEquals(Clusters.Instance.clusterData, withdrawn))
            Clusters.Instance.SetClusterData(handedOver, probes ?? []);
    }

    private static void FindProbes(IReadOnlyList<GameObject> roots)
    {
        foreach (var map in FindAll<SRPCluster>(roots))
            map.probes = FindAll<ReflectionProbe>(roots);
    }

    private static T[] FindAll<T>(IEnumerable<GameObject> roots) where T : Component =>
        [.. roots.SelectMany(static root => root.GetComponentsInChildren<T>(includeInactive: true))];

    // Scripts may also add a map to a scene that is there already.
    protected override void OnCreate() => probes ??= FindAll<ReflectionProbe>(GameObject.Scene!.Roots);

    protected override void OnEnable() => isDirty = true;

    protected override void OnFrame()
    {
        // The scene that had displaced this one may have gone.
        isDirty |= clusterData != null && Clusters.Instance.clusterData == null;
        TryRefresh();
    }

    protected override void OnDisable() => SetDirty(isRefreshNow: true);
}
