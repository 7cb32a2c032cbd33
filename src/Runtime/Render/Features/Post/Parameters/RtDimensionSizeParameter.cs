namespace SrpEngine;

/// <summary>A volume parameter that holds a value of <see cref="RtDimensionSize"/>.</summary>
public sealed class RtDimensionSizeParameter(RtDimensionSize value, bool isOverridden = false) : VolumeParameter<RtDimensionSize>(value, isOverridden);
