using SrpEngine;

/// <summary>Lays height fog over the main camera's image with a full-screen material.</summary>
public sealed class SrpHightFog : Behaviour, IFeature
{
    public Material? material;
    public PassEvent passEvent = PassEvent.AfterRenderingTransparents;

    private readonly ShaderCheck check = new("height fog");

    public AttributeFlag GetAttributeFlag(PipelineContext pipelineContext) => AttributeFlag.DepthMap;

    public void Execute(PassEvent passEvent, PipelineContext pipelineContext)
    {
        if (check.Passes(material))
            RenderPipelineUtil.BlitToNextIntermediate(pipelineContext, CommandBuffer.Get("Hight Fog"), material, pass: 0);
    }

    protected override void OnEnable() => Features.Instance.AddFeature(this, CameraTagFlag.MainCamera, passEvent, isExecuteInEditMode: true);

    protected override void OnDisable() => Features.Instance.RemoveFeature(this);
}
