namespace Packer;

/// <summary>Collects the enabled colliders of a scene's active objects.</summary>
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
        foreach (var collider in node.GetComponents<Collider>().Where(collider => collider.Enabled))
            colliders.Add(new BakedCollider(collider.WorldTriangles(), node.Layer, areaType, node.GetComponent<NavColliderType>().OrNull()?.cellType));
        for (var i = 0; i < node.Transform.ChildCount; i++)
            Collect(node.Transform.GetChild(i).GameObject, areaType, colliders);
    }
}
