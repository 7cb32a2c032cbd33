namespace SrpEngine.Terrain;

/// <summary>A renderer of ground or details, which <see cref="Terrains"/> takes through each camera's frame.</summary>
public interface ITerrainDrawPass
{
    /// <summary>The settings or the terrain's data have changed.</summary>
    void SetDirty();

    /// <summary>Runs before the camera draws anything: decides whether to draw, and updates resources.</summary>
    void Prepare(PipelineContext pipelineContext);

    /// <summary>Draws the depth pre-pass.</summary>
    void PreDraw(PipelineContext pipelineContext);

    void Draw(PipelineContext pipelineContext);

    /// <summary>Runs after the camera has rendered.</summary>
    void Release(PipelineContext pipelineContext);

    void Dispose();
}
