using SrpEngine;

/// <summary>Gives the light that it sits on a lens flare in the main camera.</summary>
public sealed class LensFareCom : Behaviour
{
    public FlareLightData lightData = new();

    private SRPLensFlare? flare;

    protected override void OnEnable()
    {
        if (flare is null)
        {
            flare = new SRPLensFlare();
            flare.SetLightData(Transform, lightData);
        }
        Features.Instance.AddFeature(flare, CameraTagFlag.MainCamera, PassEvent.BeforeRenderingTransparents, isExecuteInEditMode: true);
    }

    protected override void OnDisable() => Features.Instance.RemoveFeature(flare!);

    protected override void OnDestroy() => flare?.ReleaseMesh();
}
