namespace SrpEngine;

/// <summary>Width of the shadow map in texels.</summary>
public enum ShadowResolution { Size2048 = 0, Size1024 = 1 }
