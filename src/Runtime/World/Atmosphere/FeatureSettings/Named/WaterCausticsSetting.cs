using SrpEngine;

/// <summary>The quality settings of the underwater effect.</summary>
[Saved]
public class WaterCausticsSetting : BaseFeatureSetting;
