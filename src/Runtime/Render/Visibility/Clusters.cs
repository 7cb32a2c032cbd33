namespace SrpEngine.Cluster;

/// <summary>Draws baked scenes in small groups of triangles, culled on the device.</summary>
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
