using SrpEngine.Feature;

namespace SrpEngine;

/// <summary>Gives the main camera heat haze behind the renderers with the distortion layer, while it is enabled.</summary>
public sealed class DistortSetting : Behaviour
{
    public Material? material;

    private readonly DistortMask mask = new();
    private SceneDistort? distort;
    private RenderTexture? rt;

    protected override void OnEnable()
    {
        var setting = SRPEngine.GetPipelineAsset().OrNull()?.srpFeaturesSetting.OrNull()?.GetCom<SRPSceneDistortSetting>();
        rt = RenderTextures.GetTemporary(setting.OrNull()?.rtSize.Value ?? RtDimensionSize.Full, 0, RenderTextureFormat.R8);
        rt.Name = "DistortMask";
        distort = new SceneDistort(material);
        mask.SetRT(rt);
        distort.SetRT(rt);
        Features.Instance.AddFeature(mask, CameraTagFlag.MainCamera, PassEvent.AfterRenderingTransparents, isExecuteInEditMode: true);
        Features.Instance.AddFeature(distort, CameraTagFlag.MainCamera, PassEvent.BeforeRenderingPostProcessing, isExecuteInEditMode: true);
    }

    protected override void OnDisable()
    {
        Features.Instance.RemoveFeature(mask);
        Features.Instance.RemoveFeature(distort!);
        RenderTexture.ReleaseTemporary(ref rt);
    }
}
