using System.Numerics;

// Walkable levels, which select ground layers and navigation areas, and the height queries that need no model.
//
//   level   ray casts hit                     paths use                 navigation plane
//    0      ground, water surface, road       walkable, road            ground (-10)
//    1      buildings                         building, road            buildings (0)
//    2      all of these                      as level 0                ground
//   -1      all of these                      walkable, building, road  buildings
//   -2      all, and ground-type colliders    as level 0                ground
public sealed partial class MoveableObject
{
    private const int GroundLevel = 0;
    private const int BuildingLevel = 1;
    private const int TopLevel = 2;
    private const int AnyLevel = -1;
    private const int GroundFirstLevel = -2;

    private const float GroundPlaneHeight = -10f;
    private const float BuildingPlaneHeight = 0f;

    private static readonly int WalkableLayers = 1 << GameLayers.Walkable;
    private static readonly int GroundLayers = WalkableLayers | 1 << GameLayers.WaterSurface | 1 << GameLayers.Road;
    private static readonly int BuildingLayers = 1 << GameLayers.SmallBuilding | 1 << GameLayers.BigBuilding;
    private static readonly int AreaTypeLayers = 1 << GameLayers.AreaType;

    private static readonly int GroundAreas = 1 << NavMeshLayer.walkable | 1 << NavMeshLayer.road;
    private static readonly int BuildingAreas = 1 << NavMeshLayer.building | 1 << NavMeshLayer.road;

    private static readonly RayHit[] hits = new RayHit[8];

    /// <summary>The heights of the navigation planes of levels 0 and 1.</summary>
    [ScriptMember] public static float[] _levelToNavHeight => [GroundPlaneHeight, BuildingPlaneHeight];

    [ScriptMember]
    public static int GetMaskByWalkableLevel(int level) => level switch
    {
        BuildingLevel => BuildingLayers,
        TopLevel or AnyLevel => GroundLayers | BuildingLayers,
        GroundFirstLevel => GroundLayers | BuildingLayers | AreaTypeLayers,
        _ => GroundLayers,
    };

    [ScriptMember]
    public static int GetNavByWalkableLevel(int level) => level switch
    {
        BuildingLevel => BuildingAreas,
        AnyLevel => GroundAreas | BuildingAreas,
        _ => GroundAreas,
    };

    [ScriptMember]
    public static float GetNavHeightByLevel(int level) => level is BuildingLevel or AnyLevel ? BuildingPlaneHeight : GroundPlaneHeight;

    /// <summary>1 if the highest surface at a point is a building, else 0.</summary>
    [ScriptMember]
    public static int GetWalkableLevel(float x, float z) =>
        GroundRay.Cast(x, z, GetMaskByWalkableLevel(AnyLevel), out var hit) && !IsGround(hit) ? BuildingLevel : GroundLevel;

    /// <summary>The highest ground and the highest building at a point; negative infinity for what isn't there.</summary>
    [ScriptMember]
    public static void GetHeightByLevel(float x, float z, out float walkable, out float building)
    {
        walkable = building = float.NegativeInfinity;
        var count = Physics.RaycastAll(new Vector3(x, GroundRay.Height, z), -Vector3.UnitY, hits, layerMask: GetMaskByWalkableLevel(AnyLevel));
        foreach (var hit in hits.AsSpan(0, count))
        {
            if (IsGround(hit))
                walkable = MathF.Max(walkable, hit.Point.Y);
            else
                building = MathF.Max(building, hit.Point.Y);
        }
    }

    /// <summary>Negative infinity where there is no ground.</summary>
    [ScriptMember]
    public static float GetHeightByLayerMask(float x, float z, int layerMask) =>
        GroundRay.Cast(x, z, layerMask, out var hit) ? hit.Point.Y : float.NegativeInfinity;

    /// <inheritdoc cref="GetHeightByLayerMask"/>
    [ScriptMember]
    public static float GetWalkableHeight(float x, float z, int level = AnyLevel) => GetHeightByLayerMask(x, z, GetMaskByWalkableLevel(level));

    private static bool IsGround(in RayHit hit) => (1 << hit.Collider!.GameObject.Layer & GroundLayers) != 0;
}
