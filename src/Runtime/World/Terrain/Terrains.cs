namespace SrpEngine.Terrain;

/// <summary>Draws the ground and what grows on it.</summary>
public sealed class Terrains : Singleton<Terrains>, IRenderModule
{
    public void Initialize()
    {
    }

    public void Dispose()
    {
    }

    public void PreDraw(PipelineContext pipelineContext)
    {
    }

    public void Draw(PipelineContext pipelineContext)
    {
    }
}
