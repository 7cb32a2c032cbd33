using System.Numerics;

namespace Engine;

/// <summary>
/// The broad phase: a dynamic bounding volume hierarchy (BVH) over all colliders. Leaf boxes are enlarged by a margin, so
/// small moves change nothing.
/// </summary>
internal sealed partial class ColliderBvh
{
    private const int NoNode = -1;
    private static readonly Vector3 Margin = new(0.2f); // metres round each collider

    private Node[] nodes = new Node[64];
    private int used;
    private int free = NoNode;
    private int root = NoNode;

    private struct Node
    {
        public Vector3 Min, Max;
        public int Parent, Left, Right;

        /// <summary>How many colliders there are in and below the node.</summary>
        public int Count;

        /// <summary>Made by <see cref="Rebalance"/>. A new collider goes to the right of others at its place here, which keeps their order.</summary>
        public bool IsRebalanced;

        /// <summary>Set in leaves only.</summary>
        public Collider? Collider;

        public readonly float Area => AreaOf(Max - Min);
    }

    /// <summary>Inserts a collider, or reinserts it if it has left its enlarged box.</summary>
    public void Update(Collider collider, in Bounds bounds)
    {
        var (min, max) = (bounds.Min, bounds.Max);
        if (collider.LeafIndex is { } old)
        {
            ref var box = ref nodes[old];
            if (Vector3.Min(box.Min, min).Equals(box.Min) && Vector3.Max(box.Max, max).Equals(box.Max))
                return;
            RemoveLeaf(old);
        }
        var leaf = NewNode(new Node { Min = min - Margin, Max = max + Margin, Left = NoNode, Right = NoNode, Count = 1, Collider = collider });
        collider.LeafIndex = leaf;
        Insert(leaf);
    }

    public void Remove(Collider collider)
    {
        if (collider.LeafIndex is { } leaf)
            RemoveLeaf(leaf);
        collider.LeafIndex = null;
    }

    private void Insert(int leaf)
    {
        if (root == NoNode)
        {
            root = leaf;
            nodes[leaf].Parent = NoNode;
            return;
        }
        var sibling = FindSibling(leaf, out var depth);
        var parent = NewNode(new Node { Left = sibling, Right = leaf });
        Replace(parent, sibling);
        nodes[sibling].Parent = nodes[leaf].Parent = parent;
        Refit(parent);
        if (depth > MaxDepthOf(nodes[root].Count))
            Rebalance(leaf);
    }

    /// <summary>Descends to the best sibling for a new leaf by the surface area heuristic (SAH).</summary>
    private int FindSibling(int leaf, out int depth)
    {
        var at = root;
        for (depth = 0; ReferenceEquals(nodes[at].Collider, null); depth++)
        {
            var here = UnionArea(at, leaf);
            var growth = here - nodes[at].Area;
            var (left, right) = (CostBelow(nodes[at].Left), CostBelow(nodes[at].Right));
            if (here < left + growth && here < right + growth)
                break;
            var goesRight = left >= right || (nodes[at].IsRebalanced && HaveSameBox(nodes[at].Left, nodes[at].Right));
            at = goesRight ? nodes[at].Right : nodes[at].Left;
        }
        return at;

        bool HaveSameBox(int a, int b) => nodes[a].Min.Equals(nodes[b].Min) && nodes[a].Max.Equals(nodes[b].Max);

        float CostBelow(int child) => UnionArea(child, leaf) - (ReferenceEquals(nodes[child].Collider, null) ? nodes[child].Area : 0f);
    }

    private void RemoveLeaf(int leaf)
    {
        var parent = nodes[leaf].Parent;
        Free(leaf);
        if (parent == NoNode)
        {
            root = NoNode;
            return;
        }
        var other = nodes[parent].Left == leaf ? nodes[parent].Right : nodes[parent].Left;
        Replace(other, parent);
        Free(parent);
        Refit(nodes[other].Parent);
    }

    /// <summary>Refits the boxes from here up to the root, with tree rotations where they reduce the surface area.</summary>
    private void Refit(int at)
    {
        for (; at != NoNode; at = nodes[at].Parent)
        {
            TrySwap(nodes[at].Left, nodes[at].Right);
            TrySwap(nodes[at].Right, nodes[at].Left);
            Enclose(at);
        }
    }

    /// <summary>Swaps a node with a child of its sibling if that makes the sibling smaller.</summary>
    private void TrySwap(int node, int sibling)
    {
        if (!ReferenceEquals(nodes[sibling].Collider, null))
            return;
        var (left, right) = (nodes[sibling].Left, nodes[sibling].Right);
        var (withLeft, withRight) = (UnionArea(node, left), UnionArea(node, right));
        if (MathF.Min(withLeft, withRight) >= nodes[sibling].Area)
            return;
        var leaver = withLeft < withRight ? right : left;
        var parent = nodes[node].Parent;
        Relink(parent, node, leaver);
        Relink(sibling, leaver, node);
        (nodes[node].Parent, nodes[leaver].Parent) = (sibling, parent);
        Enclose(sibling);
    }

    private void Enclose(int at)
    {
        ref var node = ref nodes[at];
        node.Min = Vector3.Min(nodes[node.Left].Min, nodes[node.Right].Min);
        node.Max = Vector3.Max(nodes[node.Left].Max, nodes[node.Right].Max);
        node.Count = nodes[node.Left].Count + nodes[node.Right].Count;
    }

    /// <summary>Gives a node another one's parent link.</summary>
    private void Replace(int node, int old)
    {
        var parent = nodes[old].Parent;
        nodes[node].Parent = parent;
        if (parent == NoNode)
            root = node;
        else
            Relink(parent, old, node);
    }

    private void Relink(int parent, int old, int child)
    {
        if (nodes[parent].Left == old)
            nodes[parent].Left = child;
        else
            nodes[parent].Right = child;
    }

    private float UnionArea(int a, int b) =>
        AreaOf(Vector3.Max(nodes[a].Max, nodes[b].Max) - Vector3.Min(nodes[a].Min, nodes[b].Min));

    private static float AreaOf(Vector3 size) => size.X * size.Y + size.Y * size.Z + size.Z * size.X;

    private int NewNode(in Node node)
    {
        var index = free;
        if (index != NoNode)
            free = nodes[index].Parent;
        else
            index = used++;
        if (index == nodes.Length)
            Array.Resize(ref nodes, nodes.Length * 2);
        nodes[index] = node;
        return index;
    }

    private void Free(int index)
    {
        nodes[index] = new Node { Parent = free };
        free = index;
    }
}
