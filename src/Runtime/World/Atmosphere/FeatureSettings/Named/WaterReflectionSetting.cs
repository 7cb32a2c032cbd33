using SrpEngine;

/// <summary>The quality settings of water reflections.</summary>
[Saved]
public class WaterReflectionSetting : BaseFeatureSetting
{
    public RtDimensionSize reflectionSize = RtDimensionSize.Percent50;
    public RtDimensionSize grabSize = RtDimensionSize.Percent50;
}
