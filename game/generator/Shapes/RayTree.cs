/*
 * Sorts triangles into a binary tree of boxes, so that a ray tests only those whose boxes it
 * crosses. The constructor copies the triangles and builds the nodes once; after that nothing
 * changes them. Nearest and Light both run on Walk, which hands each hit to a callback and takes
 * the ray's new reach from the answer. That answer is how a query shortens the search or ends it.
 */
namespace Generator;

/// <summary>Finds what a ray meets among many triangles.</summary>
public sealed class RayTree
{
    private const int LeafSize = 4;

    private readonly Facet[] facets;
    private readonly List<Node> nodes = [];

    public RayTree(IEnumerable<Facet> triangles)
    {
        facets = triangles.ToArray();
        if (facets.Length > 0) Build(0, facets.Length);
    }

    /// <summary>What the ray met: the distance is infinite if it met nothing.</summary>
    public readonly record struct Hit(float Distance, int Facet, float B, float C);

    /// <summary>
    /// A leaf covers Count facets from First. A Count of 0 marks an inner node: its left child is
    /// the next entry in the list, and Right is the index of the other.
    /// </summary>
    private record struct Node(Bounds Box, int First, int Count, int Right);

    public Facet this[int index] => facets[index];

    /// <summary>The nearest triangle from either side that the filter lets count.</summary>
    public Hit Nearest(Vector3 from, Vector3 direction, float reach, Func<Hit, bool>? counts = null)
    {
        // The search starts from a hit at full reach with index -1, so a triangle must be nearer
        // than reach to count, and -1 at the end means nothing did.
        var best = new Hit(reach, -1, 0f, 0f);
        Walk(from, direction, reach, hit =>
        {
            if (hit.Distance < best.Distance && (counts is null || counts(hit))) best = hit;
            // Shortens the walk to the best hit so far; a hit that the filter refuses leaves the
            // reach as it was.
            return best.Distance;
        });
        return best.Facet < 0 ? best with { Distance = float.PositiveInfinity } : best;
    }

    /// <summary>The share of light that gets through, 0 to 1.</summary>
    public float Light(Vector3 from, Vector3 direction, float reach, Func<Hit, float> opacity)
    {
        var light = 1f;
        Walk(from, direction, reach, hit =>
        {
            light *= 1f - opacity(hit);
            // Once 2 percent or less is left, a reach of 0 rules out further hits, so the result
            // is then an early value and not the full product.
            return light > 0.02f ? reach : 0f;
        });
        return light;
    }

    /// <summary>Calls back for each triangle met, in no order; the answer is the reach from then on.</summary>
    private void Walk(Vector3 from, Vector3 direction, float reach, Func<Hit, float> met)
    {
        if (nodes.Count == 0) return;
        var inverse = Vector3.One / direction;
        // Each inner node takes one entry off and puts two on, so the stack grows by one per
        // level; halving an int count of facets ends long before 64 levels.
        Span<int> waiting = stackalloc int[64];
        var count = 1;
        waiting[0] = 0;
        while (count > 0)
        {
            var index = waiting[--count];
            var node = nodes[index];
            var (a, b) = ((node.Box.Min - from) * inverse, (node.Box.Max - from) * inverse);
            var (low, high) = (Vector3.Min(a, b), Vector3.Max(a, b));
            var enter = MathF.Max(MathF.Max(low.X, low.Y), MathF.Max(low.Z, 0f));
            // The ray is inside the box from its last entry into a pair of planes to its first
            // exit from one; if that entry comes after the exit or the reach, the whole branch is
            // skipped.
            if (enter > MathF.Min(MathF.Min(high.X, high.Y), MathF.Min(high.Z, reach))) continue;
            if (node.Count == 0)
            {
                waiting[count++] = node.Right;
                waiting[count++] = index + 1;
                continue;
            }

            for (var i = node.First; i < node.First + node.Count; i++)
                if (Meets(i, from, direction, reach) is { } hit)
                    reach = met(hit);
        }
    }

    private Hit? Meets(int index, Vector3 from, Vector3 direction, float reach)
    {
        ref readonly var facet = ref facets[index];
        var (b, c) = (facet.B.Position - facet.A.Position, facet.C.Position - facet.A.Position);
        var across = Vector3.Cross(direction, c);
        var volume = Vector3.Dot(b, across);
        // Near zero the ray runs along the triangle's plane or the triangle has no area, and the
        // divisions below would blow up. The sign is ignored, so both sides are hit.
        if (MathF.Abs(volume) < 1e-12f) return null;
        var offset = from - facet.A.Position;
        var shareB = Vector3.Dot(offset, across) / volume;
        if (shareB is < 0f or > 1f) return null;
        var side = Vector3.Cross(offset, b);
        var shareC = Vector3.Dot(direction, side) / volume;
        if (shareC < 0f || shareB + shareC > 1f) return null;
        var distance = Vector3.Dot(c, side) / volume;
        return distance > 0f && distance < reach ? new Hit(distance, index, shareB, shareC) : null;
    }

    private void Build(int first, int count)
    {
        var box = BoxOf(facets[first]);
        for (var i = first + 1; i < first + count; i++) box.Enclose(BoxOf(facets[i]));
        var index = nodes.Count;
        if (count <= LeafSize)
        {
            nodes.Add(new Node(box, first, count, 0));
            return;
        }

        // Reserves this node's place before its children are added, so that the left one lands at
        // index + 1. With 10 facets the root is 0, its left half takes 1 to 3, and Right becomes
        // 4.
        nodes.Add(default);
        var size = box.Size;
        Comparison<Facet> order = size.X >= size.Y && size.X >= size.Z ? (a, b) => Middle(a).X.CompareTo(Middle(b).X)
            : size.Y >= size.Z ? (a, b) => Middle(a).Y.CompareTo(Middle(b).Y)
            : (a, b) => Middle(a).Z.CompareTo(Middle(b).Z);
        // Reorders the facets in place, so a Hit's Facet is an index into this order, to be read
        // through the indexer, and not into the caller's sequence.
        facets.AsSpan(first, count).Sort(order);
        Build(first, count / 2);
        var right = nodes.Count;
        Build(first + count / 2, count - count / 2);
        nodes[index] = new Node(box, 0, 0, right);
    }

    /// <summary>
    /// The sum of the corners, not divided by three, as it only serves for comparison.
    /// </summary>
    private static Vector3 Middle(in Facet facet) => facet.A.Position + facet.B.Position + facet.C.Position;

    private static Bounds BoxOf(in Facet facet)
    {
        var box = Bounds.Between(facet.A.Position, facet.A.Position);
        box.Enclose(facet.B.Position);
        box.Enclose(facet.C.Position);
        return box;
    }
}
