namespace SrpEngine.Culling;

/// <summary>The pipeline step that owns the Hi-Z pyramid for GPU occlusion culling.</summary>
[OutlivesRestart]
public sealed class Cullings : Singleton<Cullings>, IExecute
{
    private readonly HizGenerator hizGenerator = new();

    public AttributeFlag GetAttributeFlag(PipelineContext pipelineContext) => hizGenerator.GetAttributeFlag(pipelineContext);

    /// <summary>Builds the pyramid from the main camera's depth, for the next frame's culling kernels.</summary>
    public void TryGenerateHizMap(PipelineContext pipelineContext) => hizGenerator.TryGenHizMipmap(pipelineContext);

    public void Execute(ProcessStep processStep, PipelineContext pipelineContext)
    {
        if (processStep == ProcessStep.PipelineDispose)
            hizGenerator.ReleaseHizMipmap(pipelineContext);
    }
}
