using System.Numerics;

namespace SrpEngine.Cluster;

/// <summary>
/// Splits the batches of a map by room. A draw reflects a single probe, so its objects must lie in the same probes' boxes to look like the
/// renderers that they were baked from.
/// </summary>
internal static class ClusterRooms
{
    public static ClusterData Split(ClusterData data, IEnumerable<ReflectionProbe> probes)
    {
        ReflectionProbe[] bySize = [.. probes.Where(static probe => probe != null).OrderBy(static probe => probe.Size.X * probe.Size.Y * probe.Size.Z)];
        ClusterPerClusterDataCS[] clusters = [.. data.clusterDataCSList];
        var rooms = clusters.GroupBy(static cluster => cluster.objectIndex).ToDictionary(static item => item.Key, item => RoomAt(CenterOf(item)));
        var baked = Enumerable.Range(0, clusters.Length).ToLookup(index => clusters[index].batchIndex);
        var batches = new List<ClusterBatchItemData>();
        var offset = 0;
        foreach (var batch in data.clusterBatchList)
        {
            foreach (var room in baked[batch.batchIndex].GroupBy(index => rooms[clusters[index].objectIndex]))
            {
                var count = 0;
                foreach (var index in room)
                    (clusters[index].batchIndex, clusters[index].batchSlot) = (batches.Count, count++);
                batches.Add(batch with
                {
                    batchIndex = batches.Count,
                    bufferOffset = offset,
                    batchClusterCount = count,
                    Probes = [.. bySize.Where((_, probe) => room.Key[probe] == '1')],
                });
                offset += count;
            }
        }
        return data.With([.. clusters], batches);

        // The only probe of a map is for all of it, however small its box is.
        string RoomAt(Vector3 place) => string.Concat(bySize.Select(probe => bySize.Length == 1 || probe.Bounds.Contains(place) ? '1' : '0'));

        Vector3 CenterOf(IGrouping<int, ClusterPerClusterDataCS> item)
        {
            var boxes = item.Select(static cluster => new Bounds(cluster.center, cluster.extents)).ToArray();
            Array.ForEach(boxes, box => boxes[0].Encapsulate(box));
            return data.clusterPerObjectDataCSList[item.Key].matrics.TransformPoint(boxes[0].Center);
        }
    }
}
