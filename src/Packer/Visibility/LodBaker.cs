using SrpEngine.LOD;

namespace Packer;

/// <summary>Reduces each distinct mesh of a scene and lists the renderers that use it. The meshes are stored with the baked file.</summary>
internal sealed class LodBaker(SourceFile file, VisibilitySettings settings, SceneLoader loader)
{
    /// <summary>A level that keeps more of the previous one's triangles isn't worth a mesh.</summary>
    private const float MostKept = 0.9f;

    public List<ImportedObject> Meshes { get; } = [];

    public SceneLODsData Bake(IEnumerable<SceneObjects.Entry> models)
    {
        var data = new SceneLODsData();
        var meshIndices = new Dictionary<Mesh, int>();
        var renderers = models.ToLookup(static model => SceneObjects.MeshOf(model.Transform)!, static model => model.Transform.GetComponent<MeshRenderer>()!);
        foreach (var model in models)
        {
            var mesh = SceneObjects.MeshOf(model.Transform)!;
            if (meshIndices.TryAdd(mesh, data.meshInfos.Count))
                data.meshInfos.Add(Reduce(mesh, [.. renderers[mesh]], data.meshInfos.Count));
            data.keyList.Add(model.Key);
            data.indexMap.Add(meshIndices[mesh]);

            // Reduced meshes keep their lightmap coordinates, so no level needs a region of its own.
            data.lightMapInfos.Add(new SceneLightMapInfo());
        }
        return data;
    }

    private SceneMeshInfo Reduce(Mesh mesh, MeshRenderer[] renderers, int key)
    {
        var textures = Enumerable.Range(0, mesh.SubMeshCount)
            .Select(part => renderers.Select(renderer => renderer.SharedMaterials.ElementAtOrDefault(part)).Distinct().SelectMany(TexturesOf).ToArray());
        var simplifier = new MeshSimplifier(mesh, [.. textures], Array.Exists(renderers, static renderer => renderer.LightmapIndex >= 0));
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

    private IEnumerable<SurfaceTexture> TexturesOf(Material? material)
    {
        if (material == null)
            yield break;
        foreach (var property in material.Shader.Properties.Where(static property => property.Kind == ShaderPropertyKind.Texture))
        {
            if (material.GetTexture(property.Id) is Texture2D texture)
                yield return new SurfaceTexture(loader.ReadTexels(texture, file), material.GetVector(Shader.ScaleOffsetId(property.Name)));
        }
    }
}
