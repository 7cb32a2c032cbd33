namespace Engine;

/// <summary>How texture coordinates outside 0 to 1 are treated.</summary>
[ScriptType("Engine.TextureWrapMode")]
public enum TextureWrapMode { Repeat = 0, Clamp = 1, Mirror = 2 }
