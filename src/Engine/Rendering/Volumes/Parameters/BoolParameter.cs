namespace Engine;

/// <summary>A volume parameter that is on or off.</summary>
public sealed class BoolParameter(bool value, bool isOverridden = false) : VolumeParameter<bool>(value, isOverridden);
