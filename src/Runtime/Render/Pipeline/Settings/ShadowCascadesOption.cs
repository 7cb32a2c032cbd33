namespace SrpEngine;

/// <summary>Into how many parts the view's depth is cut for shadows; each has a tile of the shadow map.</summary>
public enum ShadowCascadesOption { NoCascades = 0, TwoCascades = 1, FourCascades = 2 }
