namespace Engine;

/// <summary>How a texture is read between its texels.</summary>
public enum FilterMode { Point = 0, Bilinear = 1, Trilinear = 2 }
