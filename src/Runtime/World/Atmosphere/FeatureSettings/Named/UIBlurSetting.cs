using SrpEngine;

/// <summary>The quality settings of blurred camera snapshots.</summary>
public class UIBlurSetting : BaseFeatureSetting;
