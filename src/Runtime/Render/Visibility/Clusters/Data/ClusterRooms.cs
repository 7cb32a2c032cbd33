using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.InteropServices;

namespace SrpEngine.Cluster;

/// <summary>
/// Splits the batches of a map by room. A draw reflects a single probe, so its objects must lie in the same probes' boxes to look like the
/// renderers that they were baked from. Their lightmaps must be in the same texture array, too.
/// </summary>
internal sealed class ClusterRooms
{
    /// <summary>A box that holds nothing, not even what lies at the origin.</summary>
    private static readonly Bounds Nowhere = new(default, -Vector3.One);

    private readonly ClusterData data;

    /// <summary>The bounds of each object's renderer, which has an object for each sub-mesh.</summary>
    private readonly Bounds[] renderers;

    /// <summary>The reflection probes that came with the map and lie in it, also those that are off.</summary>
    private readonly List<ReflectionProbe> mapProbes;

    /// <summary>For each probe, the box that the map is split by, and the one that it had in the last frame. Switching probes on and off costs nothing.</summary>
    private readonly Dictionary<ReflectionProbe, (Bounds Split, Bounds Last)> probeBoxes = [];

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
        mapProbes = [.. probes.Where(probe => probe != null && map.Intersects(probe.Bounds))];
        foreach (var probe in mapProbes)
            probeBoxes[probe] = (probe.Bounds, probe.Bounds);
    }

    /// <summary>The only probe that came with the map is for all that lies in no other one's box, however small its own is.</summary>
    private ReflectionProbe? OnlyProbe => mapProbes.Count == 1 ? mapProbes[0] : null;

    /// <summary>Whether the map must be split again, because other objects than before lie in a probe's box.</summary>
    public bool HaveChanged()
    {
        mapProbes.RemoveAll(static probe => probe == null);
        foreach (var probe in probeBoxes.Keys)
        {
            if (probe == null)
                probeBoxes.Remove(probe!);
        }
        var haveChanged = false;
        foreach (var probe in ReflectionProbe.All)
        {
            if (probe == OnlyProbe)
                continue;
            var box = probe.Bounds;
            ref var known = ref CollectionsMarshal.GetValueRefOrAddDefault(probeBoxes, probe, out var isKnown);
            if (!isKnown)
                known = (Nowhere, box);
            // One that a character carries counts where it stops: a split takes too long for each step.
            var isMoving = !known.Last.Equals(box);
            known.Last = box;
            if (isMoving || known.Split.Equals(box))
                continue;
            haveChanged |= !HoldSame(known.Split, box);
            known.Split = box;
        }
        return haveChanged;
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

    public ClusterData Split(ClusterTextures textures)
    {
        ReflectionProbe[] bySize = [.. probeBoxes.Keys.Where(probe => probe != OnlyProbe).OrderBy(static probe => probe.Size.X * probe.Size.Y * probe.Size.Z)];
        var boxes = Array.ConvertAll(bySize, probe => probeBoxes[probe].Split);
        var rooms = Array.ConvertAll(renderers, RoomOf);
        var lightmaps = data.clusterPerObjectDataVSList.ConvertAll(part => textures.Lightmaps.ElementAtOrDefault(part.lightmapIndex));
        var baked = data.clusterBatchList.ToDictionary(static batch => batch.batchIndex);
        var batches = new Dictionary<(int Baked, string Room, Texture2DArray? Lightmaps), ClusterBatchItemData>();
        List<ClusterPerClusterDataCS> clusters = [.. data.clusterDataCSList];
        foreach (ref var cluster in CollectionsMarshal.AsSpan(clusters))
        {
            var (bounds, room, lightmap) = (renderers[cluster.objectIndex], rooms[cluster.objectIndex], lightmaps[cluster.objectIndex].Array);
            ref var batch = ref CollectionsMarshal.GetValueRefOrAddDefault(batches, (cluster.batchIndex, room, lightmap), out _);
            batch ??= baked[cluster.batchIndex] with
            {
                batchIndex = batches.Count - 1,
                batchClusterCount = 0,
                Bounds = bounds,
                Probes = ProbesOf(room),
                Lightmaps = lightmap,
            };
            batch.Bounds.Encapsulate(bounds);
            (cluster.batchIndex, cluster.batchSlot) = (batch.batchIndex, batch.batchClusterCount++);
        }
        var offset = 0;
        foreach (var batch in batches.Values)
        {
            batch.bufferOffset = offset;
            offset += batch.batchClusterCount;
        }
        var objects = data.clusterPerObjectDataVSList.Zip(lightmaps, static (part, lightmap) => part with { lightmapIndex = lightmap.Slice });
        return data.With(clusters, [.. batches.Values], [.. objects]);

        string RoomOf(Bounds renderer) => string.Concat(boxes.Select(box => box.Contains(renderer.Center) ? '1' : '0'));

        ReflectionProbe[] ProbesOf(string room) => [.. bySize.Where((_, probe) => room[probe] == '1')];
    }

    private bool HoldSame(Bounds first, Bounds second) =>
        Array.TrueForAll(renderers, renderer => first.Contains(renderer.Center) == second.Contains(renderer.Center));

    private static bool IsOn([NotNullWhen(true)] ReflectionProbe? probe) => probe != null && probe.IsActiveAndEnabled && probe.Texture != null;
}
