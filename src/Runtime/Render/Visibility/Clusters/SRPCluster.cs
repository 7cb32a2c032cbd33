namespace SrpEngine.Cluster;

/// <summary>Hands a scene's clusters to the cluster renderer. Of several, the one enabled last is drawn.</summary>
[ScriptOpen]
public sealed class SRPCluster : Behaviour
{
    public ClusterData? clusterData;

    private ClusterData? handedOver;
    private bool isDirty;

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
            Clusters.Instance.SetClusterData(handedOver);
    }

    protected override void OnEnable() => isDirty = true;

    protected override void OnFrame()
    {
        // The scene that had displaced this one may have gone.
        isDirty |= clusterData != null && Clusters.Instance.clusterData == null;
        TryRefresh();
    }

    protected override void OnDisable() => SetDirty(isRefreshNow: true);
}
