using SrpEngine;

/// <summary>The quality settings of camera snapshots.</summary>
[Saved]
public class UIGrabSetting : BaseFeatureSetting;
