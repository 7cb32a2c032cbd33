namespace Engine;

// Ray traversal, nearest child first, and box overlap queries.
internal sealed partial class ColliderBvh
{
    public void Cast<T>(ref T visitor) where T : struct, IRayVisitor
    {
        if (root == NoNode)
            return;
        var probe = new SlabTest(visitor.Ray);
        if (Enter(probe, root, visitor.Limit) <= visitor.Limit)
            Cast(root, probe, ref visitor);
    }

    /// <summary>Adds all colliders whose boxes touch this one.</summary>
    public void Collect(in Bounds area, List<Collider> found)
    {
        if (root != NoNode)
            Collect(root, area, found);
    }

    private void Cast<T>(int at, in SlabTest probe, ref T visitor) where T : struct, IRayVisitor
    {
        ref var node = ref nodes[at];
        if (node.Collider is { } collider)
        {
            visitor.Visit(collider);
            return;
        }
        var (near, far) = (node.Left, node.Right);
        var (nearEntry, farEntry) = (Enter(probe, near, visitor.Limit), Enter(probe, far, visitor.Limit));
        if (farEntry < nearEntry)
            (near, nearEntry, far, farEntry) = (far, farEntry, near, nearEntry);
        if (nearEntry < double.PositiveInfinity)
            Cast(near, probe, ref visitor);
        if (farEntry < double.PositiveInfinity && farEntry <= visitor.Limit)
            Cast(far, probe, ref visitor);
    }

    private void Collect(int at, in Bounds area, List<Collider> found)
    {
        ref var node = ref nodes[at];
        if (!Bounds.FromMinMax(node.Min, node.Max).Intersects(area))
            return;
        if (node.Collider is { } collider)
        {
            found.Add(collider);
            return;
        }
        Collect(node.Left, area, found);
        Collect(node.Right, area, found);
    }

    private double Enter(in SlabTest probe, int node, double limit) => probe.Enter(nodes[node].Min, nodes[node].Max, limit);
}
