namespace QZPostProcessing;

/// <summary>What a stored texture parameter stands for while it has no texture.</summary>
public enum TextureParameterDefault { None = 0, Black = 1, White = 2, Transparent = 3, Lut2D = 4 }
