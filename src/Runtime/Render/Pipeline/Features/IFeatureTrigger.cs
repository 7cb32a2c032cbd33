namespace SrpEngine;

/// <summary>Decides anew each time whether a feature runs.</summary>
public interface IFeatureTrigger
{
    bool OnCheckTrigger(PipelineContext pipelineContext);
}
