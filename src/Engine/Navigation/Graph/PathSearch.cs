using System.Numerics;

namespace Engine;

/// <summary>
/// A* over the portals of a navigation graph. Each portal is passed at the point that makes the detour to the goal least, which
/// tracks the taut path far better than edge midpoints do.
/// </summary>
internal sealed class PathSearch(NavGraph graph)
{
    private const int NoPortal = -1;

    private readonly Node[] nodes = new Node[graph.Portals.Length];
    private readonly PriorityQueue<int, float> open = new();
    private readonly List<Portal> corridor = [];

    /// <summary>Nodes with another stamp belong to earlier searches, so nothing needs clearing.</summary>
    private long stamp;

    private struct Node
    {
        public long Stamp;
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
        stamp++;
        open.Clear();
        Expand(startPolygon, NoPortal, start, 0f, goal, areaMask);
        while (open.TryDequeue(out var index, out _))
        {
            ref var node = ref nodes[index];
            if (node.IsClosed)
                continue;
            node.IsClosed = true;
            var polygon = graph.Portals[index].To;
            if (polygon == goalPolygon)
            {
                for (var step = index; step != NoPortal; step = nodes[step].Parent)
                    corridor.Add(graph.Portals[step]);
                corridor.Reverse();
                return true;
            }
            Expand(polygon, index, node.Position, node.Cost, goal, areaMask);
        }
        return false;
    }

    private void Expand(int polygon, int entry, Vector2 position, float cost, Vector2 goal, int areaMask)
    {
        var portals = graph.Portals;
        var previous = entry == NoPortal ? NavGraph.NoPolygon : portals[entry].From;
        for (var index = graph.FirstPortals[polygon]; index < graph.FirstPortals[polygon + 1]; index++)
        {
            ref readonly var portal = ref portals[index];
            ref var node = ref nodes[index];
            var isKnown = node.Stamp == stamp;
            if (portal.To == previous || (portal.AreaBits & ~areaMask) != 0 || (isKnown && node.IsClosed))
                continue;
            var passage = portal.IsLink ? portal.Left : BestPassage(portal, position, goal);
            var exit = portal.IsLink ? portal.Right : passage;
            var newCost = cost + Vector2.Distance(position, passage) + Vector2.Distance(passage, exit);
            var total = newCost + Vector2.Distance(exit, goal);
            if (isKnown && total >= node.Total)
                continue;
            node = new Node { Stamp = stamp, Position = exit, Cost = newCost, Total = total, Parent = entry };
            open.Enqueue(index, total);
        }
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
