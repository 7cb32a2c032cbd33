namespace SrpEngine;

/// <summary>
/// Draws a sky in place of the scene's own; see <see cref="Features.SetOverrideSkybox"/>. There are several kinds, since scenes of existing games
/// have components of each.
/// </summary>
public interface ISkybox
{
    void Draw(PipelineContext pipelineContext);
}
