namespace SrpEngine.Modules;

/// <summary>Draws scene meshes that stand in many places.</summary>
public sealed class GPUInstances : Singleton<GPUInstances>, IRenderModule
{
    public void Initialize()
    {
    }

    public void Dispose()
    {
    }

    public void Draw(PipelineContext pipelineContext)
    {
    }
}
