namespace SrpEngine;

/// <summary>A volume parameter that holds a value of <see cref="AmbientOcclusionMode"/>.</summary>
public sealed class AmbientOcclusionModeParameter(AmbientOcclusionMode value, bool isOverridden = false) : VolumeParameter<AmbientOcclusionMode>(value, isOverridden);
