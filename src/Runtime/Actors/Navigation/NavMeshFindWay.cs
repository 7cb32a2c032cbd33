using System.Numerics;

/// <summary>
/// The scripts' access to the navigation mesh. Points are given by x and z; a walkable level (see <see cref="MoveableObject"/>)
/// selects the plane and the areas.
/// </summary>
[ScriptType]
public static partial class NavMeshFindWay
{
    private const float preciseSampleRadius = 0.25f;
    private const float cellSampleRadius = 0.5f;
    private const float raycastPrecision = 0.1f;

    /// <summary>The level whose ray casts include the layer of ground-type colliders.</summary>
    private const int AreaTypeLevel = -2;

    private static readonly PerGame<NavMeshPath> path = new(static () => new NavMeshPath());

    /// <summary>The nearest walkable point within a range; else (x, z).</summary>
    [ScriptMember]
    public static bool GetWalkablePosByXZ(float x, float z, float range, int level, out float posX, out float posZ)
    {
        var isFound = Sample(OnPlane(x, z, level), range, level, out var point);
        (posX, posZ) = (point.X, point.Z);
        return isFound;
    }

    /// <summary>Computes the shared path. The start may lie 0.25 off the mesh, the end 0.5. After a failure the path is empty.</summary>
    [ScriptMember]
    public static bool FindWay(float startX, float startZ, float endX, float endZ, int level)
    {
        path.Value.Clear();
        return PrecisePointCheck(startX, startZ, level, out var start) && CellPointCheck(endX, endZ, level, out var end) &&
            NavMesh.CalculatePath(start, end, MoveableObject.GetNavByWalkableLevel(level), path.Value);
    }

    /// <summary>The number of corners of the shared path, with its start and its end.</summary>
    [ScriptMember] public static int GetPathLenth() => path.Value.Corners.Count;

    [ScriptMember]
    public static void GetPathPoint(int index, out float x, out float z) => (x, z) = (path.Value.Corners[index].X, path.Value.Corners[index].Z);

    /// <summary>The <see cref="GroundType"/> of the highest ground, building or ground-type collider at a point; a block where there is no collider.</summary>
    [ScriptMember]
    public static int GetCellType(float x, float z) => GetCellTypeByMask(x, z, MoveableObject.GetMaskByWalkableLevel(AreaTypeLevel));

    /// <summary>The <see cref="GroundType"/> that a collider's object declares; walkable if it declares nothing.</summary>
    public static int GetCellTypeByCollider(Collider collider)
    {
        var declared = collider.GetComponent<NavColliderType>();
        return (int)(declared != null ? declared.cellType : GroundType.Walkable);
    }

    internal static int GetCellTypeByMask(float x, float z, int layerMask) =>
        GroundRay.Cast(x, z, layerMask, out var hit) ? GetCellTypeByCollider(hit.Collider!) : (int)GroundType.Block;

    private static Vector3 OnPlane(float x, float z, int level) => new(x, MoveableObject.GetNavHeightByLevel(level), z);

    private static bool Sample(Vector3 point, float radius, int level, out Vector3 nearest) =>
        NavMesh.SamplePosition(point, out nearest, radius, MoveableObject.GetNavByWalkableLevel(level));

    private static bool PrecisePointCheck(float x, float z, int level, out Vector3 pos) => Sample(OnPlane(x, z, level), preciseSampleRadius, level, out pos);

    private static bool CellPointCheck(float x, float z, int level, out Vector3 pos) => Sample(OnPlane(x, z, level), cellSampleRadius, level, out pos);
}
