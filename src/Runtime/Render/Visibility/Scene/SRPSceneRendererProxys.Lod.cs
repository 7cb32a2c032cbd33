using SrpEngine.LOD;

namespace SrpEngine;

// Giving the proxies reduced meshes.
internal sealed partial class SRPSceneRendererProxys
{
    private const int ProxyLodLevel = 1;

    /// <summary>The proxies that wait for their mesh, with their sources' LOD indices.</summary>
    private readonly List<(MeshFilter Proxy, int LoadIndex)> waitingForMesh = [];

    /// <summary>The data that those indices refer to.</summary>
    private SceneLODsData? fetchedData;

    private void TryFetchMeshLodLoadIndex(SceneLodCulling culling)
    {
        if (ReferenceEquals(fetchedData, culling.data) || culling.GetRendererList().Count == 0)
            return;
        fetchedData = culling.data;
        waitingForMesh.Clear();
        var lodIndices = new Dictionary<MeshFilter, int>();
        foreach (var renderer in culling.GetRendererList())
            lodIndices[renderer.filter] = renderer.lodIndex;
        foreach (var item in meshRendererProxyList)
        {
            if (item.orignalMeshFilter == null)
                continue;
            if (!lodIndices.TryGetValue(item.orignalMeshFilter, out var lodIndex))
            {
                Log.Error($"[TryFetchMeshLodLoadIndex] TryUseMeshLod失败，找不到对应的lodIndex, {item.orignalMeshFilter.Name}");
                return;
            }
            waitingForMesh.Add((item.proxyMeshFilter, lodIndex));
        }
    }

    /// <summary>Settles one proxy a frame: it gets its reduced mesh, or keeps the full one if there is none.</summary>
    private void UpdateLoadAndUseLodMesh(SceneLodCulling culling)
    {
        if (!ReferenceEquals(fetchedData, culling.data))
            return;
        for (var i = 0; i < waitingForMesh.Count; i++)
        {
            var (proxy, loadIndex) = waitingForMesh[i];
            if (culling.TryLoadOrGetLodMesh(loadIndex, ProxyLodLevel, out var mesh) && mesh == null)
                continue;
            if (mesh != null && proxy != null)
                proxy.SharedMesh = mesh;
            waitingForMesh.RemoveAt(i);
            return;
        }
    }
}
