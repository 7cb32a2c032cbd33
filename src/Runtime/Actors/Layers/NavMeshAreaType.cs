/// <summary>What an object's footprint becomes in the navigation bake.</summary>
public enum NavMeshAreaType
{
    /// <summary>A hole in the ground plane.</summary>
    BlockGround = 0,

    /// <summary>A hole in the ground plane and the building plane.</summary>
    BlockAll = 1,

    /// <summary>Road on the ground plane, also below buildings.</summary>
    RoadGround = 2,

    /// <summary>Road on the building plane.</summary>
    RoadBuilding = 3,
}
