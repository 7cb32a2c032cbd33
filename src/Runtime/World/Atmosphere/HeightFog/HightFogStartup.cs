using SrpEngine;

/// <summary>Fogs the main camera's frame by height, once before and once after the transparent objects.</summary>
public sealed class HightFogStartup : Behaviour
{
    /// <summary>Its pass 1 runs before the transparent objects.</summary>
    public Material? material1;

    /// <summary>Its pass 0 runs after them.</summary>
    public Material? material2;

    private HightFog hightFog1 = null!;
    private HightFog hightFog2 = null!;

    protected override void OnEnable()
    {
        hightFog1 = Register(new HightFog(material1, drawPass: 1), PassEvent.BeforeRenderingTransparents);
        hightFog2 = Register(new HightFog(material2, drawPass: 0), PassEvent.AfterRenderingTransparents);
    }

    protected override void OnDisable()
    {
        Features.Instance.RemoveFeature(hightFog1);
        Features.Instance.RemoveFeature(hightFog2);
    }

    private static HightFog Register(HightFog fog, PassEvent passEvent)
    {
        Features.Instance.AddFeature(fog, CameraTagFlag.MainCamera, passEvent, FeaturesName.HightFog, isExecuteInEditMode: true);
        return fog;
    }
}
