namespace Packer;

/// <summary>A collider as the navigation bake sees it.</summary>
/// <param name="Triangles">Its surface in world space.</param>
/// <param name="Layer">The layer of its object.</param>
/// <param name="AreaType">From the nearest <see cref="NavMeshBakeControl"/> on or above its object.</param>
/// <param name="CellType">From the <see cref="NavColliderType"/> on its object.</param>
internal sealed record BakedCollider(List<Triangle> Triangles, int Layer, NavMeshAreaType? AreaType, GroundType? CellType);
