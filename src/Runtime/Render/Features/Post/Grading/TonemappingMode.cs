namespace SrpEngine;

/// <summary>The tone curve of the volume post stack.</summary>
public enum TonemappingMode { None = 0, Neutral = 1 }
