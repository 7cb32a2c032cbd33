using SrpEngine;

/// <summary>The quality settings of scene distortion.</summary>
[Saved]
public class SceneDistortSetting : BaseFeatureSetting
{
    public RtDimensionSize rtSize = RtDimensionSize.Percent50;
}
