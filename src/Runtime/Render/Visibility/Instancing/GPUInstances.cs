namespace SrpEngine.Modules;

/// <summary>Draws repeated scene meshes with GPU instancing.</summary>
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
