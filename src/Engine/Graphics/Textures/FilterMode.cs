namespace Engine;

/// <summary>How a texture is filtered when it is sampled.</summary>
[ScriptType("Engine.FilterMode")]
public enum FilterMode { Point = 0, Bilinear = 1, Trilinear = 2 }
