using System.Numerics;

namespace Engine;

/// <summary>
/// A* over the portals of a navigation graph. Each portal is passed at the point that makes the detour to the goal least, which
/// tracks the taut path far better than edge midpoints do.
/// </summary>
internal sealed class PathSearch(NavGraph graph)
{
    private const int NoNode = -1;

    private readonly PriorityQueue<int, float> open = new();
    private readonly List<Portal> corridor = [];

    /// <summary>The portals that this search has seen, those of a polygon side by side.</summary>
    private Node[] nodes = [];
    private int nodeCount;

    /// <summary>The node of each polygon's first portal, if the polygon was visited in this search.</summary>
    private (int Search, int Node)[] firstNodes = [];
    private int search;

    private struct Node
    {
        public Portal Portal;
        public Vector2 Position;
        public float Cost;
        public float Total;
        public int Parent;
        public bool IsClosed;
    }

    /// <summary>Appends the corners of a path between points inside two polygons; nothing if they aren't connected.</summary>
    public bool FindPath(int startPolygon, Vector3 start, int goalPolygon, Vector3 goal, int areaMask, List<Vector3> corners)
    {
        corridor.Clear();
        if (startPolygon != goalPolygon && !FindCorridor(startPolygon, Planar.Flatten(start), goalPolygon, Planar.Flatten(goal), areaMask))
            return false;
        Funnel.Pull(graph, corridor, start, goal, corners);
        return true;
    }

    private bool FindCorridor(int startPolygon, Vector2 start, int goalPolygon, Vector2 goal, int areaMask)
    {
        search++;
        nodeCount = 0;
        if (firstNodes.Length < graph.Capacity)
            Array.Resize(ref firstNodes, graph.Capacity);
        open.Clear();
        Expand(startPolygon, NoNode, start, 0f, goal, areaMask);
        while (open.TryDequeue(out var index, out _))
        {
            ref var node = ref nodes[index];
            if (node.IsClosed)
                continue;
            node.IsClosed = true;
            if (node.Portal.To == goalPolygon)
            {
                for (var step = index; step != NoNode; step = nodes[step].Parent)
                    corridor.Add(nodes[step].Portal);
                corridor.Reverse();
                return true;
            }
            Expand(node.Portal.To, index, node.Position, node.Cost, goal, areaMask);
        }
        return false;
    }

    private void Expand(int polygon, int entry, Vector2 position, float cost, Vector2 goal, int areaMask)
    {
        var previous = entry == NoNode ? NavGraph.NoPolygon : nodes[entry].Portal.From;
        var portals = graph.PortalsOf(polygon);
        var firstNode = FirstNode(polygon, portals.Length);
        for (var i = 0; i < portals.Length; i++)
        {
            ref readonly var portal = ref portals[i];
            ref var node = ref nodes[firstNode + i];
            if (portal.To == previous || (portal.AreaBits & ~areaMask) != 0 || node.IsClosed)
                continue;
            var passage = portal.IsLink ? portal.Left : BestPassage(portal, position, goal);
            var exit = portal.IsLink ? portal.Right : passage;
            var newCost = cost + Vector2.Distance(position, passage) + Vector2.Distance(passage, exit);
            var total = newCost + Vector2.Distance(exit, goal);
            if (total >= node.Total)
                continue;
            node = new Node { Portal = portal, Position = exit, Cost = newCost, Total = total, Parent = entry };
            open.Enqueue(firstNode + i, total);
        }
    }

    private int FirstNode(int polygon, int portalCount)
    {
        ref var first = ref firstNodes[polygon];
        if (first.Search == search)
            return first.Node;
        first = (search, nodeCount);
        nodeCount += portalCount;
        if (nodes.Length < nodeCount)
            Array.Resize(ref nodes, nodeCount * 2);
        for (var index = first.Node; index < nodeCount; index++)
            (nodes[index].Total, nodes[index].IsClosed) = (float.PositiveInfinity, false);
        return first.Node;
    }

    /// <summary>The point of a portal with the least sum of distances to two points (Heron's problem).</summary>
    private static Vector2 BestPassage(in Portal portal, Vector2 from, Vector2 goal)
    {
        var edge = portal.Right - portal.Left;
        var (fromOffset, goalOffset) = (from - portal.Left, goal - portal.Left);
        var (fromDistance, goalDistance) = (MathF.Abs(Vector2.Cross(edge, fromOffset)), MathF.Abs(Vector2.Cross(edge, goalOffset)));
        var weight = fromDistance > 0f ? fromDistance / (fromDistance + goalDistance) : 0f;
        var along = Vector2.Dot(Vector2.Lerp(fromOffset, goalOffset, weight), edge) / edge.LengthSquared();
        return portal.Left + edge * Maths.Clamp01(along);
    }
}
