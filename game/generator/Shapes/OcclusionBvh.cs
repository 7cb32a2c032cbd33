namespace Generator;

/// <summary>A bounding volume hierarchy (BVH) over triangles that tells how much light passes along a ray.</summary>
public sealed class OcclusionBvh
{
    private const int LeafSize = 4;

    private readonly Facet[] facets;
    private readonly List<Node> nodes = [];

    public OcclusionBvh(IEnumerable<Facet> triangles)
    {
        facets = triangles.ToArray();
        if (facets.Length > 0) Build(0, facets.Length);
    }

    private record struct Node(Bounds Box, int First, int Count, int Right);

    /// <summary>The fraction of light that gets through along a ray, 0 to 1. What is farther away holds less back.</summary>
    public float Light(Vector3 from, Vector3 direction, float reach)
    {
        var light = 1f;
        Trace(from, direction, reach, (facet, distance) =>
        {
            light *= 1f - facet.Finish.Opacity * (1f - distance / reach * 0.5f);
            return light > 0.02f ? reach : 0f;
        });
        return light;
    }

    /// <summary>The first triangle along a ray that a filter lets count, and how far away it is.</summary>
    /// <param name="from">Where the ray starts.</param>
    /// <param name="direction">Where it goes, with length 1.</param>
    /// <param name="isSolid">Is given a triangle and the point where the ray meets it.</param>
    public (Facet Facet, float Distance)? Nearest(Vector3 from, Vector3 direction, Func<Facet, Vector3, bool> isSolid)
    {
        (Facet Facet, float Distance)? nearest = null;
        var reach = float.PositiveInfinity;
        Trace(from, direction, reach, (facet, distance) =>
        {
            if (distance < reach && isSolid(facet, from + direction * distance)) (nearest, reach) = ((facet, distance), distance);
            return reach;
        });
        return nearest;
    }

    /// <summary>The average light of cosine-weighted rays around an axis; they cover the hemisphere unless the spread is below 1.</summary>
    public float Openness(Vector3 from, Vector3 axis, float reach, int rays, float spread = 1f)
    {
        const float goldenAngle = 2.3999632f;
        var side = Vector3.Cross(axis, MathF.Abs(axis.Y) < 0.9f ? Vector3.UnitY : Vector3.UnitX).Normalized();
        var across = Vector3.Cross(axis, side);
        var sum = 0f;
        for (var ray = 0; ray < rays; ray++)
        {
            var away = MathF.Sqrt((ray + 0.5f) / rays) * spread;
            var (sin, cos) = MathF.SinCos(ray * goldenAngle);
            sum += Light(from, side * (away * cos) + across * (away * sin) + axis * MathF.Sqrt(1f - away * away), reach);
        }

        return sum / rays;
    }

    /// <summary>Calls a function for the triangles that a ray meets, in any order. It returns how far the ray has to go on; 0 ends it.</summary>
    private void Trace(Vector3 from, Vector3 direction, float reach, Func<Facet, float, float> meet)
    {
        var inverse = Vector3.One / direction;
        Span<int> waiting = stackalloc int[64];
        var count = nodes.Count > 0 ? 1 : 0;
        while (count > 0 && reach > 0f)
        {
            var index = waiting[--count];
            var node = nodes[index];
            var (a, b) = ((node.Box.Min - from) * inverse, (node.Box.Max - from) * inverse);
            var (low, high) = (Vector3.Min(a, b), Vector3.Max(a, b));
            var enter = MathF.Max(MathF.Max(low.X, low.Y), MathF.Max(low.Z, 0f));
            if (enter > MathF.Min(MathF.Min(high.X, high.Y), MathF.Min(high.Z, reach))) continue;
            if (node.Count == 0)
            {
                waiting[count++] = node.Right;
                waiting[count++] = index + 1;
                continue;
            }

            var end = reach;
            for (var i = node.First; i < node.First + node.Count; i++)
            {
                var distance = Distance(facets[i], from, direction);
                if (distance < end) reach = meet(facets[i], distance);
            }
        }
    }

    /// <summary>From the start of the ray to the triangle, seen from either side; infinite if the ray misses it.</summary>
    private static float Distance(in Facet facet, Vector3 from, Vector3 direction)
    {
        var (b, c) = (facet.B.Position - facet.A.Position, facet.C.Position - facet.A.Position);
        var across = Vector3.Cross(direction, c);
        var volume = Vector3.Dot(b, across);
        if (MathF.Abs(volume) < 1e-12f) return float.PositiveInfinity;
        var offset = from - facet.A.Position;
        var shareB = Vector3.Dot(offset, across) / volume;
        var side = Vector3.Cross(offset, b);
        var shareC = Vector3.Dot(direction, side) / volume;
        var distance = Vector3.Dot(c, side) / volume;
        return shareB >= 0f && shareC >= 0f && shareB + shareC <= 1f && distance > 0f ? distance : float.PositiveInfinity;
    }

    private void Build(int first, int count)
    {
        var box = BoxOf(facets[first]);
        for (var i = first + 1; i < first + count; i++) box.Encapsulate(BoxOf(facets[i]));
        var index = nodes.Count;
        if (count <= LeafSize)
        {
            nodes.Add(new Node(box, first, count, 0));
            return;
        }

        nodes.Add(default);
        var size = box.Size;
        Comparison<Facet> order = size.X >= size.Y && size.X >= size.Z ? (a, b) => Middle(a).X.CompareTo(Middle(b).X)
            : size.Y >= size.Z ? (a, b) => Middle(a).Y.CompareTo(Middle(b).Y)
            : (a, b) => Middle(a).Z.CompareTo(Middle(b).Z);
        facets.AsSpan(first, count).Sort(order);
        Build(first, count / 2);
        var right = nodes.Count;
        Build(first + count / 2, count - count / 2);
        nodes[index] = new Node(box, 0, 0, right);
    }

    private static Vector3 Middle(in Facet facet) => facet.A.Position + facet.B.Position + facet.C.Position;

    private static Bounds BoxOf(in Facet facet)
    {
        var box = Bounds.FromMinMax(facet.A.Position, facet.A.Position);
        box.Encapsulate(facet.B.Position);
        box.Encapsulate(facet.C.Position);
        return box;
    }
}
