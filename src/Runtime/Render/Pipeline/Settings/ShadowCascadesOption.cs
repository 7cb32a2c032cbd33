namespace SrpEngine;

/// <summary>The number of shadow cascades; each has a tile of the shadow atlas.</summary>
public enum ShadowCascadesOption { NoCascades = 0, TwoCascades = 1, FourCascades = 2 }
