using System.Runtime.InteropServices;

namespace SrpEngine.Cluster;

/// <summary>Builds and owns a material for each batch, with its constant buffer.</summary>
internal sealed class ClusterMaterialBinder
{
    private const float CullFront = 1f, CullBack = 2f;

    private readonly Material?[] materials;
    private readonly List<GraphicsBuffer> propertiesBuffers = [];

    public ClusterMaterialBinder(ClusterData data, ClusterTextures textures)
    {
        materials = new Material?[data.clusterBatchList.Count];
        foreach (var batch in data.clusterBatchList.Where(batch => batch.shader != null))
            materials[batch.batchIndex] = BindMaterial(batch, textures);
    }

    /// <summary>Null if the batch's shader is missing.</summary>
    public Material? GetMaterial(int batchIndex) => materials[batchIndex];

    public void Destroy()
    {
        EngineObject?[] owned = [.. materials, .. propertiesBuffers];
        Array.ForEach(owned, EngineObject.DestroyNow);
    }

    private Material BindMaterial(ClusterBatchItemData item, ClusterTextures textures)
    {
        var material = new Material(item.shader) { EnableInstancing = true, EnabledKeywords = item.keywords };
        foreach (var (name, value) in item.materialStateNames.Zip(item.materialStateList))
        {
            var swapsSides = item.oddNegativeScaling && name == ClusterShaderAtrribute.CullModeName && value is CullFront or CullBack;
            material.SetFloat(name, swapsSides ? CullFront + CullBack - value : value);
        }
        foreach (var (name, position) in item.textureNames.Zip(item.texturePositions))
            material.SetTexture(name, textures.Atlases[(int)position.X]);

        var constants = GraphicsBuffer.From<float>(CollectionsMarshal.AsSpan(item.materialProperties));
        propertiesBuffers.Add(constants);
        material.SetBuffer(ClusterShaderID.ClusterPerMaterial, constants);
        return material;
    }
}
