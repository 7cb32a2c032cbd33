using SrpEngine;

/// <summary>The quality settings of the scene's shadow projector.</summary>
[Saved]
public class SceneShadowProjectorSetting : BaseFeatureSetting
{
    public RtDimensionSize rtSize = RtDimensionSize.Percent50;
}
