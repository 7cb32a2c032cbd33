namespace Engine;

/// <summary>How a texture goes on beyond its edges.</summary>
public enum TextureWrapMode { Repeat = 0, Clamp = 1, Mirror = 2 }
