namespace SrpEngine;

/// <summary>A volume parameter that holds a value of <see cref="DistortionMode"/>.</summary>
public sealed class DistortionModeParameter(DistortionMode value, bool isOverridden = false) : VolumeParameter<DistortionMode>(value, isOverridden);
