/// <summary>Tells the packer's navigation bake what the colliders on and below its object stand for.</summary>
public sealed class NavMeshBakeControl : Behaviour
{
    public NavMeshAreaType areaType = NavMeshAreaType.BlockAll;
}
