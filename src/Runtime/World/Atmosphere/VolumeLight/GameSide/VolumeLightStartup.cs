using SrpEngine;

/// <summary>Draws the game's sun disc and volumetric fog while it is enabled and the feature "VolumeLight" is.</summary>
public sealed class VolumeLightStartup : Behaviour
{
    private IFeature[] features = [];

    public QZSunObject? sunObject;
    public QZVolumLightObject? volumLightObject;

    protected override void OnEnable()
    {
        VolumLightSys.Instance.Init(sunObject);
        features = [new Sun(sunObject), new VolumLight(volumLightObject)];
        foreach (var feature in features)
            Features.Instance.AddFeature(feature, CameraTagFlag.MainCamera, PassEvent.BeforeRenderingPostProcessing, FeaturesName.VolumeLight, isExecuteInEditMode: true);
    }

    protected override void OnDisable()
    {
        foreach (var feature in features)
            Features.Instance.RemoveFeature(feature);
    }
}
