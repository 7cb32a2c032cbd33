namespace SrpEngine;

/// <summary>Shows the main camera's depth map in place of its picture.</summary>
public sealed class DepthView : IFeature
{
    private const string FeatureName = "DepthView";

    private BaseFeatureSetting? setting;

    public bool IsShown => setting is { enable: true };

    public void Show(QelRenderPipelineAsset pipeline, bool isShown)
    {
        if (setting is null)
        {
            pipeline.featuresSetting.AddFeatureSetting(FeatureName, setting = new BaseFeatureSetting());
            Features.Instance.AddFeature(this, CameraTagFlag.MainCamera, PassEvent.AfterRenderingTransparents, FeatureName);
        }
        setting.enable = isShown;
    }

    public AttributeFlag GetAttributeFlag(PipelineContext pipelineContext) => AttributeFlag.DepthMap;

    public void Execute(PassEvent passEvent, PipelineContext pipelineContext)
    {
        var commands = CommandBuffer.Get("DepthView");
        commands.Blit(TargetId.None, RenderTarget.Instance.GetActiveColorRT(), pipelineContext.TryGetSharedMaterial(Shader.Find("SrpEngine/ShowDepth")!));
        pipelineContext.Run(commands);
        RenderTarget.Instance.RevertRenderTarget(pipelineContext);
    }

    public void Execute(ProcessStep processStep, PipelineContext pipelineContext)
    {
    }
}
