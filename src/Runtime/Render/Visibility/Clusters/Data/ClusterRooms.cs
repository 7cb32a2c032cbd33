using System.Diagnostics.CodeAnalysis;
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

    /// <summary>The reflection probes that came with the map and lie in it, also those that are off.</summary>
    private readonly List<ReflectionProbe> own;

    /// <summary>For each probe, the box that the map is split by, and the one that it had in the last frame. Switching probes on and off costs nothing.</summary>
    private readonly Dictionary<ReflectionProbe, (Bounds Room, Bounds Last)> places = [];

    public ClusterRooms(ClusterData data, ReflectionProbe[] probes)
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
        var map = renderers[0];
        foreach (var box in renderers)
            map.Encapsulate(box);
        own = [.. probes.Where(probe => probe != null && map.Intersects(probe.Bounds))];
        foreach (var probe in own)
            places[probe] = (probe.Bounds, probe.Bounds);
    }

    /// <summary>The only probe that came with the map is for all that lies in no other one's box, however small its own is.</summary>
    private ReflectionProbe? OnlyProbe => own.Count == 1 ? own[0] : null;

    /// <summary>Whether a probe has come to a part of the map for which that isn't split yet.</summary>
    public bool FindNewRooms()
    {
        own.RemoveAll(static probe => probe == null);
        foreach (var probe in places.Keys)
        {
            if (probe == null)
                places.Remove(probe!);
        }
        var hasFound = false;
        foreach (var probe in ReflectionProbe.All)
        {
            if (probe == OnlyProbe)
                continue;
            var box = probe.Bounds;
            ref var known = ref CollectionsMarshal.GetValueRefOrAddDefault(places, probe, out var isKnown);
            // One that a character carries gets its next room where it stops: a split takes too long for each step.
            var isMoving = isKnown && !known.Last.Equals(box);
            known.Last = box;
            if (isMoving || (known.Room.Contains(box.Center) && known.Room.Extents.IsNear(box.Extents)))
                continue;
            known.Room = box;
            hasFound |= HoldsAny(box);
        }
        return hasFound;
    }

    /// <summary>What a batch reflects: the smallest probe around it that is on and hasn't moved away, or else the map's only one.</summary>
    public ReflectionProbe? FindProbe(ClusterBatchItemData batch)
    {
        foreach (var probe in batch.Probes)
        {
            if (IsOn(probe) && probe.Bounds.Intersects(batch.Bounds))
                return probe;
        }
        return IsOn(OnlyProbe) ? OnlyProbe : null;
    }

    public ClusterData Split()
    {
        ReflectionProbe[] bySize = [.. places.Keys.Where(probe => probe != null && probe != OnlyProbe).OrderBy(static probe => probe.Size.X * probe.Size.Y * probe.Size.Z)];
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

        string RoomOf(Bounds renderer) => string.Concat(bySize.Select(probe => places[probe].Room.Contains(renderer.Center) ? '1' : '0'));
    }

    private bool HoldsAny(in Bounds box)
    {
        foreach (var renderer in renderers)
        {
            if (box.Contains(renderer.Center))
                return true;
        }
        return false;
    }

    private static bool IsOn([NotNullWhen(true)] ReflectionProbe? probe) => probe != null && probe.IsActiveAndEnabled && probe.Texture != null;
}
