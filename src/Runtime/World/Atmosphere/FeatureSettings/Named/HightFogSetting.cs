using SrpEngine;

/// <summary>The quality settings of the height fog.</summary>
[Saved]
public class HightFogSetting : BaseFeatureSetting;
