using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

// Colliders in one another, as many at one place are, give a chain of nodes whatever the heuristic does. Such parts are halved by the number
// of their colliders (a scapegoat tree). These keep their order, in which rays and overlaps find them.
internal sealed partial class ColliderBvh
{
    private readonly List<int> leaves = [];

    /// <summary>Far more than well separated colliders ever need.</summary>
    private static int MaxDepthOf(int count) => 16 + 3 * BitOperations.Log2((uint)count);

    /// <summary>Rebuilds the smallest part around a leaf that is too deep for its number of colliders.</summary>
    private void Rebalance(int leaf)
    {
        var at = leaf;
        for (var depth = 0; at != root && depth <= 2 * BitOperations.Log2((uint)nodes[at].Count) + 2; depth++)
            at = nodes[at].Parent;
        var parent = nodes[at].Parent;
        leaves.Clear();
        TakeLeaves(at);
        var balanced = Join(CollectionsMarshal.AsSpan(leaves));
        nodes[balanced].Parent = parent;
        if (parent == NoNode)
            root = balanced;
        else
            Relink(parent, at, balanced);
    }

    /// <summary>Lists the leaves of a part from left to right, and frees the nodes above them.</summary>
    private void TakeLeaves(int top)
    {
        var pending = new Stack<int>([top]);
        while (pending.TryPop(out var at))
        {
            if (!ReferenceEquals(nodes[at].Collider, null))
            {
                leaves.Add(at);
                continue;
            }
            pending.Push(nodes[at].Right);
            pending.Push(nodes[at].Left);
            Free(at);
        }
    }

    private int Join(ReadOnlySpan<int> parts)
    {
        if (parts.Length == 1)
            return parts[0];
        var (left, right) = (Join(parts[..(parts.Length / 2)]), Join(parts[(parts.Length / 2)..]));
        var node = NewNode(new Node { Left = left, Right = right, IsRebalanced = true });
        nodes[left].Parent = nodes[right].Parent = node;
        Enclose(node);
        return node;
    }
}
