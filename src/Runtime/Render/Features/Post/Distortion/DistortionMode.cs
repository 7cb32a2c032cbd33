namespace SrpEngine;

/// <summary>How the uber pass distorts the image.</summary>
public enum DistortionMode { Off = 0, Wave = 1 }
