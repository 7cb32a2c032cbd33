namespace Engine;

/// <summary>The kinds of values that a shader file can declare.</summary>
public enum ShaderPropertyKind { Float, Int, Vector, Color, Texture, TextureArray, Cube, Volume }
