namespace Engine;

/// <summary>The dimensionality of a texture or sampler.</summary>
public enum TextureDimension { Texture2D, Texture2DArray, Cube, Texture3D }
