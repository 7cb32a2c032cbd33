namespace Engine;

/// <summary>The shapes that textures and the samplers of shaders have.</summary>
public enum TextureDimension { Texture2D, Texture2DArray, Cube, Texture3D }
