using System.Runtime.InteropServices;

namespace SrpEngine.Cluster;

/// <summary>
/// Splits the batches of a map by room. A draw reflects a single probe, so its objects must lie in the same probes' boxes to look like the
/// renderers that they were baked from.
/// </summary>
internal sealed class ClusterRooms
{
    private readonly ClusterData data;

    /// <summary>The bounds of each object's renderer, which has an object for each sub-mesh.</summary>
    private readonly Bounds[] renderers;
    private readonly Bounds map;

    /// <summary>The reflection probes in the map, also those that are off: switching them on and off costs nothing.</summary>
    private readonly List<ReflectionProbe> probes;

    public ClusterRooms(ClusterData data)
    {
        this.data = data;
        var objects = data.clusterPerObjectDataCSList;
        var boxes = new Dictionary<(Matrix4 Matrix, int Mesh), Bounds>();
        foreach (var cluster in data.clusterDataCSList)
        {
            var part = objects[cluster.objectIndex];
            ref var box = ref CollectionsMarshal.GetValueRefOrAddDefault(boxes, (part.matrics, part.vertexBufferOffset), out var isKnown);
            var added = new Bounds(cluster.center, cluster.extents);
            if (isKnown)
                added.Encapsulate(box);
            box = added;
        }
        renderers = [.. objects.Select(part => part.matrics.TransformBounds(boxes.GetValueOrDefault((part.matrics, part.vertexBufferOffset))))];
        map = renderers[0];
        foreach (var box in renderers)
            map.Encapsulate(box);
        probes = [.. Scenes.FindAll<ReflectionProbe>(includeInactive: true).Where(IsInMap)];
    }

    /// <summary>Whether there are probes that the last split didn't know.</summary>
    public bool FindNewProbes()
    {
        var known = probes.Count;
        foreach (var probe in ReflectionProbe.All)
        {
            if (!probes.Contains(probe) && IsInMap(probe))
                probes.Add(probe);
        }
        return probes.Count > known;
    }

    public ClusterData Split()
    {
        ReflectionProbe[] bySize = [.. probes.Where(static probe => probe != null).OrderBy(static probe => probe.Size.X * probe.Size.Y * probe.Size.Z)];
        var boxes = Array.ConvertAll(bySize, static probe => probe.Bounds);
        ClusterPerClusterDataCS[] clusters = [.. data.clusterDataCSList];
        var rooms = Array.ConvertAll(renderers, RoomOf);
        var baked = Enumerable.Range(0, clusters.Length).ToLookup(index => clusters[index].batchIndex);
        var batches = new List<ClusterBatchItemData>();
        var offset = 0;
        foreach (var batch in data.clusterBatchList)
        {
            foreach (var room in baked[batch.batchIndex].GroupBy(index => rooms[clusters[index].objectIndex]))
            {
                var (count, bounds) = (0, renderers[clusters[room.First()].objectIndex]);
                foreach (var index in room)
                {
                    (clusters[index].batchIndex, clusters[index].batchSlot) = (batches.Count, count++);
                    bounds.Encapsulate(renderers[clusters[index].objectIndex]);
                }
                batches.Add(batch with
                {
                    batchIndex = batches.Count,
                    bufferOffset = offset,
                    batchClusterCount = count,
                    Bounds = bounds,
                    Probes = [.. bySize.Where((_, probe) => room.Key[probe] == '1')],
                });
                offset += count;
            }
        }
        return data.With([.. clusters], batches);

        // The only probe of a map is for all of it, however small its box is.
        string RoomOf(Bounds renderer) => string.Concat(boxes.Select(box => boxes.Length == 1 || box.Contains(renderer.Center) ? '1' : '0'));
    }

    private bool IsInMap(ReflectionProbe probe) => map.Intersects(probe.Bounds);
}
