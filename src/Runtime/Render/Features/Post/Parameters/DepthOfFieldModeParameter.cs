namespace SrpEngine;

/// <summary>A volume parameter that holds a value of <see cref="DepthOfFieldMode"/>.</summary>
public sealed class DepthOfFieldModeParameter(DepthOfFieldMode value, bool isOverridden = false) : VolumeParameter<DepthOfFieldMode>(value, isOverridden);
