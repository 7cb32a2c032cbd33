namespace Engine;

/// <summary>The settings of a render pipeline, and its factory.</summary>
public abstract class RenderPipelineAsset : DataAsset
{
    /// <summary>The names of the 32 bits of <see cref="Renderer.RenderingLayerMask"/>.</summary>
    public virtual string[] RenderingLayerNames => [];

    /// <summary>For renderers without a material.</summary>
    public virtual Material? DefaultMaterial => null;

    public virtual Material? DefaultParticleMaterial => null;

    public virtual Material? DefaultTerrainMaterial => null;

    public virtual Material? DefaultUiMaterial => null;

    public virtual Shader? DefaultShader => null;

    public virtual Shader? TerrainDetailGrassShader => null;

    /// <summary>Whether the pipeline draws real-time shadows with these settings.</summary>
    public virtual bool SupportsShadows => false;

    public abstract RenderPipeline CreatePipeline();
}
