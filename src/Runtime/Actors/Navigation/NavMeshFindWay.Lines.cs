using System.Numerics;

// Straight lines. One that starts within the precise sample radius of the mesh starts at the snapped point: from just outside,
// the first edge would be the one by which it enters.
public static partial class NavMeshFindWay
{
    [ScriptMember]
    public static bool IsWayLine(float startX, float startZ, float endX, float endZ, int level) =>
        PrecisePointCheck(startX, startZ, level, out var start) && PrecisePointCheck(endX, endZ, level, out _) &&
        !IsCut(start, OnPlane(endX, endZ, level), level, out _);

    /// <summary>How far one can walk from the start towards the end.</summary>
    [ScriptMember]
    public static void GetLineEndXY(float startX, float startZ, float endX, float endZ, int level, out float x, out float z)
    {
        var end = OnPlane(endX, endZ, level);
        if (!PrecisePointCheck(startX, startZ, level, out var start))
            end = start;
        else if (IsCut(start, end, level, out var hit))
            end = FixPointAtEdge(hit, end - start, level);
        (x, z) = (end.X, end.Z);
    }

    /// <summary>The end if it is on the mesh, else where the line from it back to the start enters the mesh, else the start.</summary>
    [ScriptMember]
    public static void GetLineEndXY2(float startX, float startZ, float endX, float endZ, int level, out float posX, out float posZ)
    {
        var (start, end) = (OnPlane(startX, startZ, level), OnPlane(endX, endZ, level));
        if (!PrecisePointCheck(endX, endZ, level, out _))
            end = IsCut(end, start, level, out var hit) ? FixPointAtEdge(hit, end - start, level) : start;
        (posX, posZ) = (end.X, end.Z);
    }

    /// <summary>The point towards the start from which the end can be reached in a straight line, at most a range away from it.</summary>
    [ScriptMember]
    public static void GetTargetXY(float startX, float startZ, float endX, float endZ, float range, int level, out float posX, out float posZ, out float targetRange)
    {
        GetLineEndXY(endX, endZ, startX, startZ, level, out posX, out posZ);
        var offset = new Vector2(posX - endX, posZ - endZ);
        targetRange = offset.Length();
        if (targetRange <= range)
            return;
        offset = offset.Normalized() * range;
        (posX, posZ, targetRange) = (endX + offset.X, endZ + offset.Y, range);
    }

    /// <summary>A random point on the first walkable stretch of a line; the start if the line misses the mesh.</summary>
    [ScriptMember]
    public static void GetRandomValidByRay(float startX, float startZ, float endX, float endZ, int level, out float posX, out float posZ)
    {
        (posX, posZ) = (startX, startZ);
        var end = OnPlane(endX, endZ, level);
        if (!PrecisePointCheck(startX, startZ, level, out var start))
        {
            if (!IsCut(start, end, level, out var entry))
                return;
            start = FixPointAtEdge(entry, end - start, level);
        }
        if (!start.IsNear(end) && !PrecisePointCheck(endX, endZ, level, out _))
        {
            if (!IsCut(end, start, level, out var lastExit))
                return;
            end = FixPointAtEdge(lastExit, end - start, level);
        }
        if (IsCut(start, end, level, out var firstExit))
            end = FixPointAtEdge(firstExit, end - start, level);
        var point = Vector3.Lerp(start, end, RandomNumbers.Value);
        (posX, posZ) = (point.X, point.Z);
    }

    private static bool IsCut(Vector3 start, Vector3 end, int level, out Vector3 hit) =>
        NavMesh.Raycast(start, end, out hit, MoveableObject.GetNavByWalkableLevel(level));

    /// <summary>Nudges a hit on an edge back against a direction, and onto the mesh if that is near.</summary>
    private static Vector3 FixPointAtEdge(Vector3 hit, Vector3 dir, int level)
    {
        Sample(hit - (dir with { Y = 0f }).Normalized() * raycastPrecision, raycastPrecision, level, out var point);
        return point;
    }
}
