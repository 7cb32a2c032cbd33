using System.Numerics;

namespace Engine;

/// <summary>
/// All colliders of the world in boxes within boxes. It changes piece by piece; each box is a little larger than its
/// collider, so small moves change nothing.
/// </summary>
internal sealed partial class ColliderTree
{
    private const int None = -1;
    private static readonly Vector3 Room = new(0.2f); // metres round each collider

    private Node[] nodes = new Node[64];
    private int used;
    private int free = None;
    private int root = None;

    private struct Node
    {
        public Vector3 Min, Max;
        public int Parent, Left, Right;

        /// <summary>Set in leaves only.</summary>
        public Collider? Collider;

        public readonly float Surface => SurfaceOf(Max - Min);
    }

    /// <summary>Adds a collider, or puts it elsewhere if it has left its box.</summary>
    public void Place(Collider collider, in Bounds bounds)
    {
        var (min, max) = (bounds.Min, bounds.Max);
        if (collider.TreePlace is { } old)
        {
            ref var box = ref nodes[old];
            if (Vector3.Min(box.Min, min).Equals(box.Min) && Vector3.Max(box.Max, max).Equals(box.Max))
                return;
            Take(old);
        }
        var leaf = NewNode(new Node { Min = min - Room, Max = max + Room, Left = None, Right = None, Collider = collider });
        collider.TreePlace = leaf;
        Insert(leaf);
    }

    public void Remove(Collider collider)
    {
        if (collider.TreePlace is { } leaf)
            Take(leaf);
        collider.TreePlace = null;
    }

    private void Insert(int leaf)
    {
        if (root == None)
        {
            root = leaf;
            nodes[leaf].Parent = None;
            return;
        }
        var neighbour = FindNeighbour(leaf);
        var parent = NewNode(new Node { Left = neighbour, Right = leaf });
        TakePlace(parent, neighbour);
        nodes[neighbour].Parent = nodes[leaf].Parent = parent;
        Refit(parent);
    }

    /// <summary>Walks down to the node beside which the leaf makes the boxes grow least.</summary>
    private int FindNeighbour(int leaf)
    {
        var at = root;
        while (ReferenceEquals(nodes[at].Collider, null))
        {
            var here = Joint(at, leaf);
            var growth = here - nodes[at].Surface;
            var (left, right) = (CostBelow(nodes[at].Left), CostBelow(nodes[at].Right));
            if (here < left + growth && here < right + growth)
                break;
            at = left < right ? nodes[at].Left : nodes[at].Right;
        }
        return at;

        float CostBelow(int child) => Joint(child, leaf) - (ReferenceEquals(nodes[child].Collider, null) ? nodes[child].Surface : 0f);
    }

    private void Take(int leaf)
    {
        var parent = nodes[leaf].Parent;
        Free(leaf);
        if (parent == None)
        {
            root = None;
            return;
        }
        var other = nodes[parent].Left == leaf ? nodes[parent].Right : nodes[parent].Left;
        TakePlace(other, parent);
        Free(parent);
        Refit(nodes[other].Parent);
    }

    /// <summary>Brings the boxes from here up in line with what they hold and turns the tree where that makes them smaller.</summary>
    private void Refit(int at)
    {
        for (; at != None; at = nodes[at].Parent)
        {
            TrySwap(nodes[at].Left, nodes[at].Right);
            TrySwap(nodes[at].Right, nodes[at].Left);
            Enclose(at);
        }
    }

    /// <summary>Exchanges a node with a child of its neighbour if the neighbour gets smaller by it.</summary>
    private void TrySwap(int node, int neighbour)
    {
        if (!ReferenceEquals(nodes[neighbour].Collider, null))
            return;
        var (left, right) = (nodes[neighbour].Left, nodes[neighbour].Right);
        var (withLeft, withRight) = (Joint(node, left), Joint(node, right));
        if (MathF.Min(withLeft, withRight) >= nodes[neighbour].Surface)
            return;
        var leaver = withLeft < withRight ? right : left;
        var parent = nodes[node].Parent;
        Relink(parent, node, leaver);
        Relink(neighbour, leaver, node);
        (nodes[node].Parent, nodes[leaver].Parent) = (neighbour, parent);
        Enclose(neighbour);
    }

    private void Enclose(int at)
    {
        ref var node = ref nodes[at];
        node.Min = Vector3.Min(nodes[node.Left].Min, nodes[node.Right].Min);
        node.Max = Vector3.Max(nodes[node.Left].Max, nodes[node.Right].Max);
    }

    /// <summary>Hangs a node where another one hung.</summary>
    private void TakePlace(int node, int old)
    {
        var parent = nodes[old].Parent;
        nodes[node].Parent = parent;
        if (parent == None)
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

    private float Joint(int a, int b) =>
        SurfaceOf(Vector3.Max(nodes[a].Max, nodes[b].Max) - Vector3.Min(nodes[a].Min, nodes[b].Min));

    private static float SurfaceOf(Vector3 size) => size.X * size.Y + size.Y * size.Z + size.Z * size.X;

    private int NewNode(in Node node)
    {
        var index = free;
        if (index != None)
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
