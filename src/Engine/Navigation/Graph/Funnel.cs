using System.Numerics;

namespace Engine;

/// <summary>String pulling by the funnel algorithm: the shortest line through a corridor of portals.</summary>
internal static class Funnel
{
    /// <summary>Appends the corners from the start to the goal. The two ends of each off-mesh link are corners too.</summary>
    public static void Pull(NavGraph graph, List<Portal> corridor, Vector3 start, Vector3 goal, List<Vector3> corners)
    {
        corners.Add(start);
        var first = 0;
        for (var i = 0; i < corridor.Count; i++)
        {
            var portal = corridor[i];
            if (!portal.IsLink)
                continue;
            var linkStart = Planar.Lift(portal.Left, graph.HeightOf(portal.From));
            PullStretch(corridor, first, i, linkStart, corners);
            AddCorner(linkStart, corners);
            AddCorner(Planar.Lift(portal.Right, graph.HeightOf(portal.To)), corners);
            first = i + 1;
        }
        PullStretch(corridor, first, corridor.Count, goal, corners);
        corners.Add(goal);
    }

    /// <summary>Appends the turns between the last corner and a target, through the portals from first up to but excluding end.</summary>
    private static void PullStretch(List<Portal> corridor, int first, int end, Vector3 target, List<Vector3> corners)
    {
        var (apex, flatTarget) = (Planar.Flatten(corners[^1]), Planar.Flatten(target));
        while (FindTurn(corridor, ref first, end, apex, flatTarget) is { } turn && !Planar.Coincide(turn, flatTarget))
        {
            AddCorner(Planar.Lift(turn, target.Y), corners);
            apex = turn;
        }
    }

    /// <summary>Narrows the funnel from an apex until its sides cross, and moves first behind the portal of that turn. Null if the target is in sight.</summary>
    private static Vector2? FindTurn(List<Portal> corridor, ref int first, int end, Vector2 apex, Vector2 target)
    {
        // A portal on which the apex lies restricts nothing, and would make a funnel of no defined direction.
        while (first < end && Planar.Coincide(apex, Planar.ClosestOnSegment(apex, corridor[first].Left, corridor[first].Right)))
            first++;
        if (first == end)
            return null;

        var (left, right) = (corridor[first].Left, corridor[first].Right);
        var (leftIndex, rightIndex) = (first, first);
        for (var i = first + 1; i <= end; i++)
        {
            var (nextLeft, nextRight) = i < end ? (corridor[i].Left, corridor[i].Right) : (target, target);
            if (Vector2.Cross(left - apex, nextRight - apex) > 0f && Vector2.Cross(right - apex, nextRight - apex) >= 0f)
            {
                first = leftIndex + 1;
                return left;
            }
            if (Vector2.Cross(right - apex, nextLeft - apex) < 0f && Vector2.Cross(left - apex, nextLeft - apex) <= 0f)
            {
                first = rightIndex + 1;
                return right;
            }
            if (Vector2.Cross(right - apex, nextRight - apex) >= 0f)
                (right, rightIndex) = (nextRight, i);
            if (Vector2.Cross(left - apex, nextLeft - apex) <= 0f)
                (left, leftIndex) = (nextLeft, i);
        }
        return null;
    }

    private static void AddCorner(Vector3 corner, List<Vector3> corners)
    {
        if (!corners[^1].IsNear(corner))
            corners.Add(corner);
    }
}
