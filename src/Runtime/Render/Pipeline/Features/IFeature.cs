namespace SrpEngine;

/// <summary>An optional part of a camera's drawing that joins it at pass events; see <see cref="Features"/>.</summary>
public interface IFeature : IExecute
{
    void Execute(PassEvent passEvent, PipelineContext pipelineContext);

    /// <summary>What the feature needs of the camera.</summary>
    AttributeFlag GetAttributeFlag(PipelineContext pipelineContext);
}
