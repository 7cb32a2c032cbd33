using SrpEngine.LOD;

namespace Packer;

/// <summary>Reduces each distinct mesh of a scene and lists the renderers that use it. The meshes are stored with the baked file.</summary>
internal sealed class LodBaker(SourceFile file, VisibilitySettings settings)
{
    /// <summary>A level that keeps more of the previous one's triangles isn't worth a mesh.</summary>
    private const float MostKept = 0.9f;

    public List<ImportedObject> Meshes { get; } = [];

    public SceneLODsData Bake(IEnumerable<SceneObjects.Entry> models)
    {
        var data = new SceneLODsData();
        var meshIndices = new Dictionary<Mesh, int>();
        foreach (var model in models)
        {
            var mesh = SceneObjects.MeshOf(model.Transform)!;
            if (meshIndices.TryAdd(mesh, data.meshInfos.Count))
                data.meshInfos.Add(Reduce(mesh, data.meshInfos.Count));
            data.keyList.Add(model.Key);
            data.indexMap.Add(meshIndices[mesh]);

            // Reduced meshes keep their lightmap coordinates, so no level needs a region of its own.
            data.lightMapInfos.Add(new SceneLightMapInfo());
        }
        return data;
    }

    private SceneMeshInfo Reduce(Mesh mesh, int key)
    {
        var simplifier = new MeshSimplifier(mesh);
        var indexCount = mesh.Triangles.Length;
        List<SceneLODInfo> lods = [new SceneLODInfo { screenSize = 1f }];
        foreach (var level in settings.Levels)
        {
            var reduced = simplifier.Simplify(level.Triangles, level.Error);
            if (reduced.Triangles.Length == 0 || reduced.Triangles.Length > indexCount * MostKept)
                continue;
            indexCount = reduced.Triangles.Length;
            var name = $"{key} {mesh.Name} LOD{lods.Count}";
            Meshes.Add(new ImportedObject("mesh", name, SavedData.Write(reduced), []));
            lods.Add(new SceneLODInfo
            {
                key = Meshes.Count,
                level = lods.Count,
                screenSize = level.ScreenSize,
                bundleName = file.Bundle,
                assetName = file.AssetName,
                subAssetName = name,
            });
        }
        return new SceneMeshInfo { key = key, lodCount = lods.Count - 1, cullScreenSize = settings.CullScreenSize, lods = [.. lods] };
    }
}
