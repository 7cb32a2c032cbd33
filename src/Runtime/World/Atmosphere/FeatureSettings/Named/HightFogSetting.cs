using SrpEngine;

/// <summary>The quality settings of the height fog.</summary>
public class HightFogSetting : BaseFeatureSetting;
