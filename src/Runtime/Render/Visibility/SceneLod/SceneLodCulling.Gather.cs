using System.Runtime.CompilerServices;

namespace SrpEngine.LOD;

// Finding the renderers that the baked data refers to.
public abstract partial class SceneLodCulling
{
    internal const string MissingSceneData = "[SceneLOD] SRPSceneData丢失";
    internal const string MissingTransform = "[SceneLOD] Transform结点数量对不上！请点击构建数据！";

    /// <summary>
    /// What each scene's data led to when the scene was first shown. Scripts may destroy, move and change objects afterwards, so it is
    /// never looked up again.
    /// </summary>
    private static readonly ConditionalWeakTable<GameObject, Sources> Known = [];

    private readonly List<LodSource>? sources = FindSources(cullingRoot, sceneData, data, isSilent: false);

    /// <summary>Fills the renderer list and that of their bounds.</summary>
    /// <returns>False if the data didn't fit the scene.</returns>
    protected bool GatherRendererInfos()
    {
        if (sources is null)
            return false;
        var materialsMap = new Dictionary<Material, Material?[]>();
        foreach (var info in data.materialInfos)
        {
            if (info.originalMaterial != null)
                materialsMap.TryAdd(info.originalMaterial, info.lowMaterials);
        }
        foreach (var source in sources)
        {
            if (source.Renderer == null || source.Filter == null)
                continue;
            var cheaper = materialsMap.GetValueOrDefault(source.Material, []);
            boundsList.Add(source.Renderer.Bounds);
            rendererList.Add(new LODRenderer(source, data.lightMapInfos[source.LodIndex])
            {
                midMat = cheaper.ElementAtOrDefault(0),
                lowMat = cheaper.ElementAtOrDefault(1),
            });
        }
        return true;
    }

    /// <returns>Null, after logging why, if the data doesn't fit the scene.</returns>
    internal static List<LodSource>? FindSources(GameObject cullingRoot, SRPSceneData? sceneData, SceneLODsData data, bool isSilent)
    {
        if (sceneData == null)
            return Refuse(MissingSceneData);
        if (Known.TryGetValue(cullingRoot, out var known) && ReferenceEquals(known.Data, data) && known.KeyCount == data.keyList.Count)
            return known.List;

        var found = new List<LodSource>(data.keyList.Count);
        var vertexCounts = new int?[data.meshInfos.Count];
        for (var lodIndex = 0; lodIndex < data.keyList.Count; lodIndex++)
        {
            var key = data.keyList[lodIndex];
            var sceneIndex = sceneData.GetTransform(key, cullingRoot.Transform, out var transform, isSilent);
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
            var mesh = MeshFilter.MeshState.OwnValue(filter);
            if (mesh != null && (vertexCounts[data.indexMap[lodIndex]] ??= mesh.VertexCount) != mesh.VertexCount)
                return Refuse($"[SceneLOD] '{transform.Name}' has another mesh than the objects that share its mesh levels; bake the data again. {key}");
            if (Renderer.MaterialsState.OwnValue(renderer).FirstOrDefault() is var material && material == null)
                Refuse($"[SceneLOD] sharedMaterial为空！请点击构建数据！ {renderer.Name}");
            else
                found.Add(new LodSource(sceneIndex, lodIndex, filter, renderer, mesh, material));
        }
        Known.AddOrUpdate(cullingRoot, new Sources(data, data.keyList.Count, found));
        return found;

        List<LodSource>? Refuse(string message)
        {
            if (!isSilent)
                LogError(message);
            return null;
        }
    }

    /// <summary>A clone has the objects that its original has left, so the paths in the data may lead elsewhere.</summary>
    internal static void CopySources(GameObject original, GameObject clone)
    {
        if (ReferenceEquals(original, clone) || !Known.TryGetValue(original, out var known))
            return;
        var clones = new Dictionary<Transform, Transform>();
        Pair(original.Transform, clone.Transform);
        var copied = new List<LodSource>(known.List.Count);
        foreach (var source in known.List)
        {
            if (source.Renderer != null && clones.TryGetValue(source.Renderer.Transform, out var home))
                copied.Add(source with { Renderer = home.GetComponent<MeshRenderer>()!, Filter = home.GetComponent<MeshFilter>()! });
        }
        Known.AddOrUpdate(clone, known with { List = copied });

        void Pair(Transform from, Transform to)
        {
            clones[from] = to;
            var next = 0;
            for (var i = 0; i < from.ChildCount; i++)
            {
                if (!from.GetChild(i).GameObject.IsDying)
                    Pair(from.GetChild(i), to.GetChild(next++));
            }
        }
    }

    private sealed record Sources(SceneLODsData Data, int KeyCount, List<LodSource> List);
}
