using SrpEngine;

/// <summary>The quality settings of day and night.</summary>
public class DayAndNightSetting : BaseFeatureSetting;
