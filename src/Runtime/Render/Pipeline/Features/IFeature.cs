namespace SrpEngine;

/// <summary>An optional part of a camera's drawing that joins it at pass events; see <see cref="Features"/>.</summary>
public interface IFeature : IExecute
{
    /// <summary>Does the feature's work at its pass event. Some have none there, but only in the phases of the frame.</summary>
    void Execute(PassEvent passEvent, PipelineContext pipelineContext)
    {
    }

    /// <summary>What the feature needs of the camera.</summary>
    AttributeFlag GetAttributeFlag(PipelineContext pipelineContext) => AttributeFlag.None;

    /// <summary>Most features work only at their pass events, and needn't implement the phases of the frame.</summary>
    void IExecute.Execute(ProcessStep processStep, PipelineContext pipelineContext)
    {
    }
}
