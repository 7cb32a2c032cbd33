namespace SrpEngine.Feature;

/// <summary>The feature profile's entry for planar reflections.</summary>
public sealed class SRPScenePlanarReflectionsSetting : SrpFeaturesComponent
{
    public VolumeParameter<bool> useReflectionTex = new(false);
    public VolumeParameter<bool> useRefractionTex = new(false);
    public VolumeParameter<bool> useDepthTex = new(false);

    /// <summary>Only stored: the sky has the size of the other reflections.</summary>
    public RtDimensionSizeParameter skyReflectionRtSize = new(RtDimensionSize.Percent50);

    public RtDimensionSizeParameter reflectionRtSize = new(RtDimensionSize.Percent50);
    public RtDimensionSizeParameter refractionRtSize = new(RtDimensionSize.Percent50);
    public ClampedFloatParameter minShowCullScreenSize = new(0.01f, 0f, 5f);

    /// <summary>While a plane is larger than this on screen, the sky is rendered anew in every frame.</summary>
    public ClampedFloatParameter minUpdateSkyRTCullScreenSize = new(1f, 0f, 5f);

    public ClampedIntParameter maxReflectNum = new(2, 0, 10);

    /// <summary>Scales the radius around a plane within which it is never culled.</summary>
    public ClampedFloatParameter cullObjScale = new(1f, 0f, 5f);

    public SRPScenePlanarReflectionsSetting() => typeFeatureFullName = typeof(SRPScenePlanarReflections).FullName;
}
