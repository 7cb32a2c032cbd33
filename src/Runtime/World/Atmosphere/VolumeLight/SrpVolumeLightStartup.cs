namespace SrpEngine.SrpFeatures;

/// <summary>Draws a scene's sun disc and volumetric fog while it is enabled, as far as the feature profile admits them.</summary>
public sealed class SrpVolumeLightStartup : Behaviour
{
    private Sun sun = null!;
    private VolumLight volumLight = null!;

    public SrpSunObject? sunObject;
    public SrpVolumLightObject? volumLightObject;

    protected override void OnCreate()
    {
        VolumLightSys.Instance.Init(sunObject);
        sun = new Sun(sunObject);
        volumLight = new VolumLight(volumLightObject);
    }

    protected override void OnEnable()
    {
        Features.Instance.AddFeature(sun, CameraTagFlag.MainCamera, PassEvent.BeforeRenderingPostProcessing, isExecuteInEditMode: true);
        Features.Instance.AddFeature(volumLight, CameraTagFlag.MainCamera, PassEvent.BeforeRenderingPostProcessing, isExecuteInEditMode: true);
    }

    protected override void OnDisable()
    {
        Features.Instance.RemoveFeature(sun);
        Features.Instance.RemoveFeature(volumLight);
    }
}
