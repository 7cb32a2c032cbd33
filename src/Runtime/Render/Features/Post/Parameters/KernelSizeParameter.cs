namespace SrpEngine;

/// <summary>A volume parameter that holds a value of <see cref="KernelSize"/>.</summary>
public sealed class KernelSizeParameter(KernelSize value, bool isOverridden = false) : VolumeParameter<KernelSize>(value, isOverridden);
