namespace SrpEngine;

/// <summary>A volume parameter that holds a value of <see cref="RTDowmSample"/>.</summary>
public sealed class RtDownSampleParameter(RTDowmSample value, bool isOverridden = false) : VolumeParameter<RTDowmSample>(value, isOverridden);
