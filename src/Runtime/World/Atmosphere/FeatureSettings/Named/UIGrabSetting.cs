using SrpEngine;

/// <summary>The quality settings of camera snapshots.</summary>
public class UIGrabSetting : BaseFeatureSetting;
