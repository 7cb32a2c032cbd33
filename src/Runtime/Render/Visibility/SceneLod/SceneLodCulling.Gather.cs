namespace SrpEngine.LOD;

// Finding the renderers that the baked data refers to.
public abstract partial class SceneLodCulling
{
    internal const string MissingSceneData = "[SceneLOD] SRPSceneData丢失";
    internal const string MissingTransform = "[SceneLOD] Transform结点数量对不上！请点击构建数据！";

    /// <summary>Fills the renderer list, and a list of their world bounds in the same order.</summary>
    /// <returns>False, after logging why, if the data doesn't fit the scene.</returns>
    protected bool GatherRendererInfos(List<Bounds> boundsList)
    {
        if (sceneData == null)
            return Refuse(MissingSceneData);
        var materialsMap = new Dictionary<Material, Material?[]>();
        foreach (var info in data.materialInfos)
        {
            if (info.originalMaterial != null)
                materialsMap.TryAdd(info.originalMaterial, info.lowMaterials);
        }

        var vertexCounts = new int?[data.meshInfos.Count];
        for (var lodIndex = 0; lodIndex < data.keyList.Count; lodIndex++)
        {
            var key = data.keyList[lodIndex];
            var sceneIndex = sceneData.GetTransform(key, cullingRoot.Transform, out var transform);
            if (transform == null)
                return Refuse($"{MissingTransform} {key}");
            var (renderer, filter) = (transform.GetComponent<MeshRenderer>(), transform.GetComponent<MeshFilter>());
            if (renderer == null)
                return Refuse($"[SceneLOD] MeshRenderer组件丢失！请点击构建数据！{transform.Name} {key}");
            if (filter == null)
                return Refuse($"[SceneLOD] MeshFilter组件丢失！请点击构建数据！ {key}");
            if (lodIndex >= data.lightMapInfos.Count)
                return Refuse($"[SceneLOD] LightMapInfos数量对不上！请点击构建数据！ {key}");
            if (!data.HasMeshInfo(lodIndex))
                return Refuse($"[SceneLOD] The data lacks the mesh levels of '{transform.Name}'; bake it again. {key}");

            // Keys lead through child indices: in a rearranged scene they find other objects, which would get the wrong reduced meshes.
            if (filter.SharedMesh != null && (vertexCounts[data.indexMap[lodIndex]] ??= filter.SharedMesh.VertexCount) != filter.SharedMesh.VertexCount)
                return Refuse($"[SceneLOD] '{transform.Name}' has another mesh than the objects that share its mesh levels; bake the data again. {key}");
            if (renderer.SharedMaterial == null)
            {
                LogError($"[SceneLOD] sharedMaterial为空！请点击构建数据！ {renderer.Name}");
                continue;
            }

            var cheaper = materialsMap.GetValueOrDefault(renderer.SharedMaterial, []);
            boundsList.Add(renderer.Bounds);
            rendererList.Add(new LODRenderer(sceneIndex, lodIndex, filter, renderer, data.lightMapInfos[lodIndex])
            {
                midMat = cheaper.ElementAtOrDefault(0),
                lowMat = cheaper.ElementAtOrDefault(1),
            });
        }
        return true;
    }

    private static bool Refuse(string message)
    {
        LogError(message);
        return false;
    }
}
