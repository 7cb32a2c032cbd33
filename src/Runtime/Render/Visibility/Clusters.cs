namespace SrpEngine.Cluster;

/// <summary>Draws baked scenes as triangle clusters culled on the GPU.</summary>
public sealed class Clusters : Singleton<Clusters>, IRenderModule
{
    public void Initialize()
    {
    }

    public void Dispose()
    {
    }

    public void DrawOpaque(PipelineContext pipelineContext)
    {
    }

    /// <summary>Adds depth to the depth map, after that of the renderers.</summary>
    public void PreDrawDepthMap(PipelineContext pipelineContext)
    {
    }
}
