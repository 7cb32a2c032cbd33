using System.Numerics;
using SrpEngine.Cluster;

namespace Packer;

/// <summary>Turns renderers into cluster data: an object for each sub-mesh, and a batch for each material, winding and kind of lighting.</summary>
internal sealed class ClusterBaker(SourceFile file, SceneLoader loader, BundleInputs inputs)
{
    private const float CullBack = 2f;

    private readonly ClusterData data = new();

    /// <exception cref="InvalidDataException">A material has no cluster shader, or there are too many objects or clusters.</exception>
    public ClusterData Bake(IEnumerable<MeshRenderer> renderers, out byte[] blob)
    {
        var draws = renderers.SelectMany(DrawsOf).ToList();
        foreach (var draw in draws.Where(static draw => IsTransparent(draw.Material)).DistinctBy(static draw => draw.Material))
            inputs.Warn(file, null, $"'{draw.Renderer.Name}' has the transparent material '{draw.Material.Name}', but clusters are drawn like opaque objects: keep it out of 'Clusters'");
        var geometry = new ClusterGeometry([.. draws.Select(draw => draw.Mesh).Distinct()]);
        foreach (var group in draws.GroupBy(draw => (draw.Material, draw.Renderer.Transform.LocalToWorld.IsMirrored, IsLightmapped: LightmapOf(draw.Renderer) != null)))
        {
            var batch = AddBatch(group.Key.Material);
            (batch.oddNegativeScaling, batch.isLightmapOn) = (group.Key.IsMirrored, group.Key.IsLightmapped);
            foreach (var draw in group)
                AddObject(batch, draw, geometry.PartOf(draw.Mesh, draw.SubMesh));
        }
        if (draws.Count > short.MaxValue || data.clusterDataCSList.Count > ClusterCore.MaxClusterCount)
            throw new InvalidDataException($"{draws.Count} sub-meshes in {data.clusterDataCSList.Count} clusters are too many: {short.MaxValue} and {ClusterCore.MaxClusterCount} fit");
        blob = geometry.ToBlob();
        return data;
    }

    private static IEnumerable<Draw> DrawsOf(MeshRenderer renderer)
    {
        var mesh = SceneObjects.MeshOf(renderer)!;
        return renderer.SharedMaterials.Take(mesh.SubMeshCount)
            .Select((material, subMesh) => new Draw(renderer, mesh, subMesh, material))
            .Where(draw => draw.Material != null);
    }

    private static bool IsTransparent(Material material) => material.HasProperty("_ZWrite") && material.GetFloat("_ZWrite") == 0f
        && (material.GetFloat("_SrcBlend"), material.GetFloat("_DstBlend")) != (1f, 0f);

    private static Texture2D? LightmapOf(MeshRenderer renderer) =>
        renderer.GetComponentInParent<SceneLightmaps>(includeInactive: true).OrNull()?.Lightmaps.ElementAtOrDefault(renderer.LightmapIndex)?.Color;

    /// <summary>The values that the shader's tag "ClusterConstants" lists. Every texture is slice 0 of an atlas of its own.</summary>
    private static IEnumerable<float> ConstantsOf(Material material, Shader clusterShader)
    {
        foreach (var name in clusterShader.GetTag("ClusterConstants")?.Split(',') ?? [])
        {
            var id = Shader.Id(name);
            var isVector = name.EndsWith(ClusterShaderAtrribute.TextureTranformSuffix, StringComparison.Ordinal)
                || material.Shader.Properties.Any(property => property.Id == id && property.Kind is ShaderPropertyKind.Color or ShaderPropertyKind.Vector);
            for (var component = 0; component < (isVector ? 4 : 1); component++)
                yield return isVector ? material.GetVector(id)[component] : material.GetFloat(id);
        }
    }

    private ClusterBatchItemData AddBatch(Material material)
    {
        var shaderName = material.Shader.Name + ClusterCore.ShanderNameSuffix;
        var shader = loader.FindShader(shaderName, file).OrNull()
            ?? throw new InvalidDataException($"the material '{material.Name}' can't be drawn as clusters: there is no shader '{shaderName}'");

        // The shader's defaults stand in for textures that the material doesn't set.
        string[] textureNames = [.. shader.Properties.Select(property => property.Name).Where(name => material.GetTexture(name) is Texture2D)];
        List<string> states = [.. ClusterShaderAtrribute.StateNames.Where(material.HasProperty)];
        var batch = new ClusterBatchItemData
        {
            batchIndex = data.clusterBatchList.Count,
            bufferOffset = data.clusterDataCSList.Count,
            renderQueue = material.IsKeywordEnabled("ENABLE_ALPHA_TEST") ? ClusterCore.AlphaTestQueue : material.RenderQueue,
            shader = shader,
            keywords = [.. material.EnabledKeywords.Order(StringComparer.Ordinal)],
            textureNames = textureNames,
            texturePositions = [.. textureNames.Select(name => new Vector2(AtlasOf((Texture2D)material.GetTexture(name)!), 0f))],
            materialStateNames = states,
            materialStateList = states.ConvertAll(material.GetFloat),
            materialProperties = [.. ConstantsOf(material, shader)],
        };
        data.clusterBatchList.Add(batch);
        return batch;
    }

    private int AtlasOf(Texture2D texture)
    {
        if (!data.clusterTextureAtlas.Exists(atlas => atlas.subTextures[0] == texture))
            data.clusterTextureAtlas.Add(new ClusterTextureAtlas { wrapMode = TextureWrapMode.Repeat, filterMode = FilterMode.Trilinear, subTextures = [texture] });
        return data.clusterTextureAtlas.FindIndex(atlas => atlas.subTextures[0] == texture);
    }

    private void AddObject(ClusterBatchItemData batch, Draw draw, ClusterGeometry.Part part)
    {
        var (index, matrix, firstCluster) = (data.clusterPerObjectDataCSList.Count, draw.Renderer.Transform.LocalToWorld, data.clusterDataCSList.Count);
        var lightmap = LightmapOf(draw.Renderer);
        if (lightmap != null && !data.lightmapAtlas.Contains(lightmap))
            data.lightmapAtlas.Add(lightmap);
        batch.objectIndexList.Add((short)index);
        data.clusterPerObjectDataCSList.Add(new ClusterPerObjectDataCS
        {
            matrics = matrix,
            vertexBufferOffset = part.WordOffset,
            indicesBufferOffset = part.IndexOffset,
            clusterBufferOffset = firstCluster,
        });
        data.clusterPerObjectDataVSList.Add(new ClusterPerObjectDataVS
        {
            matrics = matrix,
            vertexBufferOffset = part.WordOffset,
            indicesBufferOffset = part.IndexOffset,
            clusterBufferOffset = firstCluster,
            lightmapIndex = data.lightmapAtlas.IndexOf(lightmap),
            lightmapST = draw.Renderer.LightmapScaleOffset,
        });

        var hidesBackFaces = draw.Material.GetFloat(ClusterShaderAtrribute.CullModeName) == CullBack;
        foreach (var cluster in part.Clusters)
        {
            data.clusterDataCSList.Add(cluster with
            {
                id = data.clusterDataCSList.Count,
                objectIndex = index,
                batchIndex = batch.batchIndex,
                batchSlot = batch.batchClusterCount++,
                sinConeAngle = hidesBackFaces ? cluster.sinConeAngle : ClusterCore.TwoSidedCone,
            });
        }
    }

    private sealed record Draw(MeshRenderer Renderer, Mesh Mesh, int SubMesh, Material Material);
}
