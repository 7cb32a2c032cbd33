namespace Packer;

/// <summary>
/// A scene's colliders flattened into the two navigation planes. The ground plane is the floor of the ground layers, less
/// buildings and blockers; roads lead through buildings. The building plane is the floor of the building layers.
/// </summary>
internal sealed class FloorPlan
{
    /// <summary>Metres by which land rises out of water at least. A pond may lie a little below the flat collider of its garden.</summary>
    private const float MinShoreHeight = 0.2f;

    private readonly List<BakedCollider> colliders;
    private readonly BakeSettings settings;
    private readonly List<NavRegion> groundRegions = [];

    /// <summary>The footprints of colliders that declare a ground type, the highest first.</summary>
    private readonly List<(Outline Outline, GroundType Type)> declaredTypes;

    public FloorPlan(List<BakedCollider> colliders, BakeSettings settings)
    {
        this.colliders = colliders;
        this.settings = settings;
        AddGroundPlane();
        groundRegions.AddRange(Regions);
        AddBuildingPlane();
        declaredTypes =
        [
            .. colliders.Where(static collider => collider.CellType is not null)
                .OrderByDescending(static collider => collider.Top)
                .Select(static collider => (collider.Solid(), collider.CellType!.Value)),
        ];
    }

    public List<NavRegion> Regions { get; } = [];

    /// <summary>A declared type holds wherever its collider is; elsewhere the area of the ground plane decides.</summary>
    public GroundType GroundTypeAt(double x, double z)
    {
        foreach (var (outline, type) in declaredTypes)
        {
            if (outline.Contains(x, z))
                return type;
        }
        var area = groundRegions.Find(region => region.Outline.Contains(x, z))?.Area;
        if (area is null)
            return GroundType.Block;
        return area == NavMeshLayer.road ? GroundType.Road : area == NavMeshLayer.water ? GroundType.Water : GroundType.Walkable;
    }

    private static bool IsOnLevel(BakedCollider collider, int level) => (1 << collider.Layer & MoveableObject.GetMaskByWalkableLevel(level)) != 0;

    private void AddGroundPlane()
    {
        var roads = Floor(collider => collider.AreaType == NavMeshAreaType.RoadGround || collider.Layer == GameLayers.Road);
        var buildings = Solid(collider => IsOnLevel(collider, 1));
        var blockers = Solid(collider => collider.AreaType is NavMeshAreaType.BlockGround or NavMeshAreaType.BlockAll);
        var floor = Floor(collider => IsOnLevel(collider, 0)).Minus(buildings).Plus(roads).Minus(blockers).Offset(-settings.AgentRadius);
        var water = Outline.Union(colliders.Where(static collider => collider.Layer == GameLayers.WaterSurface)
            .GroupBy(static surface => surface.Top, Water)).Offset(settings.AgentRadius);

        var height = MoveableObject.GetNavHeightByLevel(0);
        Add(floor.Within(roads), height, NavMeshLayer.road);
        Add(floor.Minus(roads).Within(water), height, NavMeshLayer.water);
        Add(floor.Minus(roads).Minus(water), height, NavMeshLayer.walkable);
    }

    private void AddBuildingPlane()
    {
        var roads = Floor(collider => collider.AreaType == NavMeshAreaType.RoadBuilding);
        var blockers = Solid(collider => collider.AreaType == NavMeshAreaType.BlockAll);
        var floor = Floor(collider => IsOnLevel(collider, 1)).Plus(roads).Minus(blockers).Offset(-settings.AgentRadius);

        var height = MoveableObject.GetNavHeightByLevel(1);
        Add(floor.Within(roads), height, NavMeshLayer.road);
        Add(floor.Minus(roads), height, NavMeshLayer.building);
    }

    private void Add(Outline outline, float height, int area)
    {
        if (!outline.IsEmpty)
            Regions.Add(new NavRegion(outline, height, area));
    }

    /// <summary>Surfaces of one height, less the land that rises out of them, such as an island or a pier.</summary>
    private Outline Water(float height, IEnumerable<BakedCollider> surfaces) =>
        Outline.Union(surfaces.Select(surface => surface.Floor(settings.MaxSlope)))
            .Minus(Floor(static collider => IsOnLevel(collider, 0), height + MinShoreHeight));

    private Outline Floor(Func<BakedCollider, bool> filter, float above = float.MinValue) =>
        Outline.Union(colliders.Where(filter).Select(collider => collider.Floor(settings.MaxSlope, above)));

    private Outline Solid(Func<BakedCollider, bool> filter) => Outline.Union(colliders.Where(filter).Select(static collider => collider.Solid()));
}
