namespace SrpEngine.Culling;

/// <summary>Builds the Hi-Z pyramid for GPU occlusion culling.</summary>
public sealed class Cullings : Singleton<Cullings>, IExecute
{
    public AttributeFlag GetAttributeFlag(PipelineContext pipelineContext) => AttributeFlag.None;

    public void TryGenerateHizMap(PipelineContext pipelineContext)
    {
    }

    public void Execute(ProcessStep processStep, PipelineContext pipelineContext)
    {
    }
}
