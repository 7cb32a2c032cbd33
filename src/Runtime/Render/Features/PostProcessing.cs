namespace SrpEngine;

/// <summary>The last step of a camera: full-screen effects.</summary>
public sealed class PostProcessing : IExecute
{
    public AttributeFlag GetAttributeFlag(PipelineContext pipelineContext) => AttributeFlag.None;

    public void Execute(ProcessStep processStep, PipelineContext pipelineContext)
    {
    }
}
