namespace SrpEngine.Cluster;

/// <summary>How a pass draws the clusters.</summary>
/// <param name="perObjectData">The lighting data that its shaders get.</param>
/// <param name="shaderPassName">Batches whose shader lacks this pass are skipped.</param>
/// <param name="IgnoreAlphaTest">Skips the alpha-tested batches.</param>
internal readonly record struct ClusterDrawSetting(ObjectData perObjectData, string shaderPassName, bool IgnoreAlphaTest)
{
    public bool useLightmap => (perObjectData & ObjectData.Lightmaps) != 0;
}
