using SrpEngine;

/// <summary>The quality settings of the underwater effect.</summary>
public class WaterCausticsSetting : BaseFeatureSetting;
