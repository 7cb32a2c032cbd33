using SrpEngine;

/// <summary>The quality settings of day and night.</summary>
[Saved]
public class DayAndNightSetting : BaseFeatureSetting;
