namespace SrpEngine;

/// <summary>The step that binds the camera's render target.</summary>
public sealed class EarlyDrawPass : IExecute
{
    public void Execute(ProcessStep processStep, PipelineContext pipelineContext)
    {
        if (processStep != ProcessStep.CamerRender)
            return;
        Features.Instance.Execute(PassEvent.BeforeEarlyDrawPass, pipelineContext);
        if ((pipelineContext.camerasAttributeFlag & AttributeFlag.Intermediate) != 0)
            RenderTarget.Instance.PushIntermediate(pipelineContext);
        else
            RenderTarget.Instance.PushCamera(pipelineContext, pipelineContext.camera);
    }

    /// <summary>Called when all steps have drawn the camera.</summary>
    public void OnCameraRenderExecuteComplete(PipelineContext pipelineContext) => RenderTarget.Instance.PopCamera(pipelineContext);
}
