namespace SrpEngine.SrpFeatures;

/// <summary>How a texture is laid over a sky sphere.</summary>
public enum UVMode { Sphere, Panorama, PanoramaMirrorDown, Dome, DomeMirrorDown, DomeDouble, FishEyeMirrored, FishEye360 }
