namespace SrpEngine;

/// <summary>How depth of field blurs: by a Gaussian beyond a distance band, or by a bokeh kernel on both sides of a lens's focus.</summary>
public enum DepthOfFieldMode { Off = 0, Gaussian = 1, Kernels = 2 }
