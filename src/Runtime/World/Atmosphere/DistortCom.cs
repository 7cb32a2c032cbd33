using SrpEngine;

/// <summary>Bends the main camera's image through a material, wherever renderers with the distortion layer have drawn its "_DistortMask".</summary>
public sealed class DistortCom : Behaviour, IFeature
{
    private static readonly int _maskId = Shader.Id("_DistortMask");
    private static readonly List<int> shaderTagIdList = [ShaderTagIds.BaseOnly];

    public Material? material;

    private RenderTexture? rt;

    public AttributeFlag GetAttributeFlag(PipelineContext pipelineContext) => AttributeFlag.Intermediate | AttributeFlag.SingleInPassEvent;

    public void Execute(PassEvent passEvent, PipelineContext pipelineContext)
    {
        if (material == null || pipelineContext.featuresSetting is not QZFeaturesSettings { sceneDistortSetting: { } setting })
            return;
        if (rt == null)
            rt = RenderTextures.GetTemporary(setting.rtSize, depthBufferBits: 0, RenderTextureFormat.R8);
        RenderTarget.Instance.PushColorRt(pipelineContext, rt, RenderBufferAction.ColorMemorylessClearAll);
        new FeatureDraw(shaderTagIdList, FeatureDraw.AllLayers, (uint)RenderingLayerMask.Distort) { SkipsObjectData = true }.Transparent(pipelineContext);
        RenderTarget.Instance.Pop(pipelineContext);
        material.SetTexture(_maskId, rt);
        ScreenPass.Run(pipelineContext, "Distort Post Effect", material, pass: 0);
    }

    public void Execute(ProcessStep processStep, PipelineContext pipelineContext)
    {
        if (processStep == ProcessStep.PipelineDispose)
            ReleaseMask();
    }

    protected override void OnEnable() =>
        Features.Instance.AddFeature(this, CameraTagFlag.MainCamera, PassEvent.AfterRenderingTransparents, FeaturesName.SceneDistort, isExecuteInEditMode: true);

    protected override void OnDisable()
    {
        Features.Instance.RemoveFeature(this);
        ReleaseMask();
    }

    private void ReleaseMask()
    {
        material.OrNull()?.SetTexture(_maskId, null);
        RenderTexture.ReleaseTemporary(ref rt);
    }
}
