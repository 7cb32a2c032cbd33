namespace Engine;

/// <summary>The shapes that textures and the samplers of shaders have.</summary>
public enum TextureKind { Flat, Array, Cube, Volume }
