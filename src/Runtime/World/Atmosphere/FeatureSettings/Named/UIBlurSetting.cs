using SrpEngine;

/// <summary>The quality settings of blurred camera snapshots.</summary>
[Saved]
public class UIBlurSetting : BaseFeatureSetting;
