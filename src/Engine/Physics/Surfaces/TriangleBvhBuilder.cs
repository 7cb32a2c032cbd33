using System.Numerics;

namespace Engine;

/// <summary>
/// Builds a <see cref="TriangleBvh"/> top-down, splitting by the binned surface area heuristic (SAH).
/// </summary>
internal sealed class TriangleBvhBuilder
{
    private const int MaxLeafSize = 4;
    private const int Bins = 16;
    private const int MaxSahDepth = 24; // deeper nodes are split in half, which bounds the depth

    private readonly Item[] items;
    private readonly List<BvhNode> nodes = [];
    private readonly float margin;

    public TriangleBvhBuilder(ReadOnlySpan<Vector3> vertices, ReadOnlySpan<int> indices)
    {
        var source = ValidTriangles(vertices, indices);
        items = new Item[source.Length];
        var all = Extent.Empty;
        for (var i = 0; i < source.Length; i++)
        {
            items[i] = new Item(new Extent(new Vector4(source[i].Min, 0f), new Vector4(source[i].Max, 0f)), i);
            all.Enclose(items[i].Extent);
        }
        (Min, Max) = (all.Min.Xyz(), all.Max.Xyz());
        Center = (Min + Max) * 0.5f;
        var size = Max - Min;
        margin = MathF.Max(size.X, MathF.Max(size.Y, size.Z)) * 1e-6f;
        if (source.Length > 0)
            Build(new Group(0, source.Length, all), 0);
        Nodes = [.. nodes];
        Triangles = Array.ConvertAll(items, item => source[item.Triangle]);
    }

    public Vector3 Min { get; }

    public Vector3 Max { get; }

    public Vector3 Center { get; }

    public BvhNode[] Nodes { get; }

    /// <summary>In the order in which the leaves name them.</summary>
    public Triangle[] Triangles { get; }

    /// <summary>Leaves out degenerate triangles and those with non-finite vertices.</summary>
    private static Triangle[] ValidTriangles(ReadOnlySpan<Vector3> vertices, ReadOnlySpan<int> indices)
    {
        var valid = new List<Triangle>(indices.Length / 3);
        for (var i = 0; i + 2 < indices.Length; i += 3)
        {
            var triangle = new Triangle(vertices[indices[i]], vertices[indices[i + 1]], vertices[indices[i + 2]]);
            var area = Double3.Cross((Double3)triangle.B - triangle.A, (Double3)triangle.C - triangle.A).Length;
            if (area > 0.0 && double.IsFinite(area))
                valid.Add(triangle);
        }
        return [.. valid];
    }

    private int Build(in Group group, int depth)
    {
        var index = nodes.Count;
        nodes.Add(default);
        Span<Group> parts = stackalloc Group[BvhNode.Width];
        parts[0] = group;
        var count = 1;
        while (count < BvhNode.Width && LargestSplittable(parts[..count]) is >= 0 and var part)
            (parts[part], parts[count++]) = Split(parts[part], depth);

        var box = BvhNode.Empty;
        for (var i = 0; i < count; i++)
        {
            ref readonly var part = ref parts[i];
            var content = part.Count <= MaxLeafSize ? ~(part.Start * 8 + part.Count - 1) : Build(part, depth + 1);
            box.Set(i, part.Extent.Min.Xyz() - Center - new Vector3(margin), part.Extent.Max.Xyz() - Center + new Vector3(margin), content);
        }
        nodes[index] = box;
        return index;
    }

    private static int LargestSplittable(ReadOnlySpan<Group> parts)
    {
        var worst = -1;
        var worstCost = -1f;
        for (var i = 0; i < parts.Length; i++)
        {
            if (parts[i].Count > MaxLeafSize && parts[i].Extent.Area > worstCost)
                (worst, worstCost) = (i, parts[i].Extent.Area);
        }
        return worst;
    }

    private (Group, Group) Split(in Group group, int depth)
    {
        var members = items.AsSpan(group.Start, group.Count);
        var centroids = Extent.Empty;
        foreach (ref readonly var item in members)
            centroids.Enclose(new Extent(item.Centroid, item.Centroid));
        var spread = centroids.Max - centroids.Min;
        var axis = spread.X >= spread.Y && spread.X >= spread.Z ? Vector4.UnitX : spread.Y >= spread.Z ? Vector4.UnitY : Vector4.UnitZ;
        var scale = Bins / Vector4.Dot(spread, axis);
        if (depth >= MaxSahDepth || !float.IsFinite(scale))
            return Halve(group);

        // Maps an item's centroid to its bin along the longest axis.
        axis *= scale;
        var start = Vector4.Dot(centroids.Min, axis);
        Span<Extent> extents = stackalloc Extent[Bins];
        Span<int> counts = stackalloc int[Bins];
        extents.Fill(Extent.Empty);
        counts.Clear();
        foreach (ref readonly var item in members)
        {
            var bin = Math.Clamp((int)(Vector4.Dot(item.Centroid, axis) - start), 0, Bins - 1);
            counts[bin]++;
            extents[bin].Enclose(item.Extent);
        }
        var border = CheapestSplit(extents, counts);
        var first = 0;
        for (var i = 0; i < members.Length; i++)
        {
            if (Math.Clamp((int)(Vector4.Dot(members[i].Centroid, axis) - start), 0, Bins - 1) >= border)
                continue;
            (members[first], members[i]) = (members[i], members[first]);
            first++;
        }
        return first == 0 || first == members.Length
            ? Halve(group)
            : (new Group(group.Start, first, Unite(extents[..border])), new Group(group.Start + first, group.Count - first, Unite(extents[border..])));
    }

    /// <summary>The bin at which the second half begins.</summary>
    private static int CheapestSplit(ReadOnlySpan<Extent> extents, ReadOnlySpan<int> counts)
    {
        Span<float> behind = stackalloc float[Bins];
        var extent = Extent.Empty;
        var count = 0;
        for (var i = Bins - 1; i > 0; i--)
        {
            extent.Enclose(extents[i]);
            count += counts[i];
            behind[i] = extent.Area * count;
        }
        extent = Extent.Empty;
        count = 0;
        var (best, bestCost) = (1, float.PositiveInfinity);
        for (var i = 1; i < Bins; i++)
        {
            extent.Enclose(extents[i - 1]);
            count += counts[i - 1];
            var cost = extent.Area * count + behind[i];
            if (cost < bestCost)
                (best, bestCost) = (i, cost);
        }
        return best;
    }

    private (Group, Group) Halve(in Group group)
    {
        var half = group.Count / 2;
        return (Measure(group.Start, half), Measure(group.Start + half, group.Count - half));

        Group Measure(int start, int count)
        {
            var extent = Extent.Empty;
            foreach (ref readonly var item in items.AsSpan(start, count))
                extent.Enclose(item.Extent);
            return new Group(start, count, extent);
        }
    }

    private static Extent Unite(ReadOnlySpan<Extent> parts)
    {
        var all = Extent.Empty;
        foreach (ref readonly var part in parts)
            all.Enclose(part);
        return all;
    }

    private readonly record struct Group(int Start, int Count, Extent Extent);

    private readonly record struct Item(Extent Extent, int Triangle)
    {
        public Vector4 Centroid => Extent.Min + Extent.Max;
    }

    // Vector4 with w = 0 maps to SIMD instructions better than Vector3.
    private record struct Extent(Vector4 Min, Vector4 Max)
    {
        public static readonly Extent Empty = new(new Vector4(new Vector3(float.PositiveInfinity), 0f), new Vector4(new Vector3(float.NegativeInfinity), 0f));

        public readonly float Area
        {
            get
            {
                var size = Max - Min;
                return size.X * size.Y + size.Y * size.Z + size.Z * size.X;
            }
        }

        public void Enclose(in Extent other) => this = new Extent(Vector4.Min(Min, other.Min), Vector4.Max(Max, other.Max));
    }
}
