using System.Numerics;

// Listing and measuring the map's objects.
public sealed partial class SceneOptimize
{
    /// <summary>The vertex count of a renderer's mesh; 0 if it has none.</summary>
    public static int GetRenderVertexCount(Renderer renderer)
    {
        var filter = renderer.GetComponent<MeshFilter>();
        var mesh = filter != null ? filter.SharedMesh : renderer.GetComponentInChildren<SkinnedMeshRenderer>().OrNull()?.SharedMesh;
        return mesh != null ? mesh.VertexCount : 0;
    }

    /// <summary>Measures the renderers of an object and its children; false if they have no vertices.</summary>
    public static bool GetObjectInfo(GameObject gameObject, out Vector3 size, out int vertexCount, out bool isAlphaTest)
    {
        var renderers = gameObject.GetComponentsInChildren<Renderer>();
        var bounds = renderers.Length == 1 ? renderers[0].Bounds : new Bounds(gameObject.Transform.Position, Vector3.Zero);
        foreach (var renderer in renderers)
            bounds.Encapsulate(renderer.Bounds);
        size = bounds.Size;
        vertexCount = renderers.Sum(GetRenderVertexCount);
        isAlphaTest = renderers.Any(static renderer => renderer.SharedMaterial != null && renderer.SharedMaterial.IsKeywordEnabled("ENABLE_ALPHA_TEST"));
        return vertexCount > 0;
    }

    /// <summary>Appends the direct children of the object at a path.</summary>
    public static void GetObjects(string path, List<Transform> list)
    {
        var parent = GameObject.Find(path);
        for (var i = 0; parent != null && i < parent.Transform.ChildCount; i++)
            list.Add(parent.Transform.GetChild(i));
    }

    public static void GetAllObjects(List<Transform> list)
    {
        GetObjects(ModelsPath, list);
        GetObjects("Main/Animations", list);
        GetObjects(WatersPath, list);
        Log.Info($"total CullingObj {list.Count}");
    }

    public static List<Transform> GetSceneAllObj()
    {
        var list = new List<Transform>();
        GetAllObjects(list);
        return list;
    }
}
