using System.Runtime.InteropServices;

namespace SrpEngine.Cluster;

/// <summary>Builds and owns a material for each batch, with its constant buffer and texture arrays.</summary>
internal sealed class ClusterMaterialBinder
{
    private const float CullFront = 1f, CullBack = 2f;

    public readonly Texture2DArray? lightmapTexture2DArray;

    private readonly Material?[] materials;
    private readonly List<GraphicsBuffer> propertiesBuffers = [];
    private readonly Texture2DArray?[] atlases;

    public ClusterMaterialBinder(ClusterData data)
    {
        atlases = [.. data.clusterTextureAtlas.Select(atlas => CreateArray(atlas.subTextures, atlas.wrapMode, atlas.filterMode))];
        lightmapTexture2DArray = CreateArray(data.lightmapAtlas, TextureWrapMode.Clamp, FilterMode.Bilinear);
        materials = new Material?[data.clusterBatchList.Count];
        foreach (var batch in data.clusterBatchList.Where(batch => batch.shader != null))
            materials[batch.batchIndex] = BindMaterial(batch);
    }

    /// <summary>Null if the batch's shader is missing.</summary>
    public Material? GetMaterial(int batchIndex) => materials[batchIndex];

    public void Destroy()
    {
        EngineObject?[] owned = [.. materials, .. propertiesBuffers, .. atlases, lightmapTexture2DArray];
        Array.ForEach(owned, EngineObject.DestroyNow);
    }

    private static Texture2DArray? CreateArray(List<Texture2D?> slices, TextureWrapMode wrapMode, FilterMode filterMode)
    {
        var array = Texture2DArray.From(slices);
        if (array != null)
            (array.WrapMode, array.FilterMode) = (wrapMode, filterMode);
        return array;
    }

    private Material BindMaterial(ClusterBatchItemData item)
    {
        var material = new Material(item.shader) { EnableInstancing = true, EnabledKeywords = item.keywords };
        foreach (var (name, value) in item.materialStateNames.Zip(item.materialStateList))
        {
            var swapsSides = item.oddNegativeScaling && name == ClusterShaderAtrribute.CullModeName && value is CullFront or CullBack;
            material.SetFloat(name, swapsSides ? CullFront + CullBack - value : value);
        }
        foreach (var (name, position) in item.textureNames.Zip(item.texturePositions))
            material.SetTexture(name, atlases[(int)position.X]);

        var constants = GraphicsBuffer.From<float>(CollectionsMarshal.AsSpan(item.materialProperties));
        propertiesBuffers.Add(constants);
        material.SetBuffer(ClusterShaderID.ClusterPerMaterial, constants);
        return material;
    }
}
