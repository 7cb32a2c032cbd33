namespace SrpEngine.Culling;

/// <summary>Makes the depth pyramid with which compute shaders find out what is hidden.</summary>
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
