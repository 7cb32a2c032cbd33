namespace SrpEngine;

/// <summary>Materials and shaders that a game puts in place of the pipeline's own. A derived asset says which.</summary>
public abstract class BasePipelineResources : DataAsset
{
    public virtual Material? defaultMaterial => null;

    public virtual Material? defaultParticleMaterial => null;

    public virtual Material? defaultTerrainMaterial => null;

    public virtual Material? defaultUIMaterial => null;

    public virtual Shader? defaultShader => null;

    public virtual Shader? terrainDetailGrassShader => null;

    /// <summary>Writes the names of rendering layers into the array.</summary>
    public virtual void GetRenderingLayerMaskNames(string[] names)
    {
    }
}
