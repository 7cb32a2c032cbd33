using SrpEngine;

/// <summary>The quality settings of reflections in UI scenes.</summary>
[Saved]
public class UIReflectionSetting : BaseFeatureSetting
{
    public RtDimensionSize reflectionSize = RtDimensionSize.Percent50;
    public RtDimensionSize grabSize = RtDimensionSize.Percent50;
}
