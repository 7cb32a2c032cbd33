namespace SrpEngine.Terrain;

/// <summary>Culling that runs between the terrain's depth pre-pass and its colour passes.</summary>
public interface ITerrainCullingPass
{
    void Culling(PipelineContext pipelineContext);
}
