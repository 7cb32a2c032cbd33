using SrpEngine.Terrain;

namespace Packer;

/// <summary>Collects the enabled colliders and terrains of a scene's active objects.</summary>
internal static class SceneColliders
{
    public static List<BakedCollider> Collect(IEnumerable<GameObject> roots)
    {
        var colliders = new List<BakedCollider>();
        foreach (var root in roots)
            Collect(root, null, colliders);
        return colliders;
    }

    private static void Collect(GameObject node, NavMeshAreaType? areaType, List<BakedCollider> colliders)
    {
        if (!node.ActiveSelf)
            return;
        areaType = node.GetComponent<NavMeshBakeControl>().OrNull()?.areaType ?? areaType;
        var cellType = node.GetComponent<NavColliderType>().OrNull()?.cellType;
        foreach (var collider in node.GetComponents<Collider>().Where(static collider => collider.Enabled))
            colliders.Add(new BakedShape(collider, node.Layer, areaType, cellType));
        foreach (var terrain in node.GetComponents<SRPTerrain>().Where(static terrain => terrain.Enabled && terrain.terrainData != null))
            colliders.Add(new BakedTerrain(terrain, node.Layer, areaType, cellType));
        for (var i = 0; i < node.Transform.ChildCount; i++)
            Collect(node.Transform.GetChild(i).GameObject, areaType, colliders);
    }
}
