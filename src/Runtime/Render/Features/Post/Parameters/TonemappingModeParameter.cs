namespace SrpEngine;

/// <summary>A volume parameter that holds a value of <see cref="TonemappingMode"/>.</summary>
public sealed class TonemappingModeParameter(TonemappingMode value, bool isOverridden = false) : VolumeParameter<TonemappingMode>(value, isOverridden);
