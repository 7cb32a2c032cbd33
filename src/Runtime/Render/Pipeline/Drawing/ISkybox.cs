namespace SrpEngine;

/// <summary>Draws a sky in place of the scene's own; see <see cref="Features.SetOverrideSkybox"/>.</summary>
public interface ISkybox
{
    void Draw(PipelineContext pipelineContext);
}
