namespace Engine;

/// <summary>The source of ambient light.</summary>
[ScriptType("Engine.Rendering.AmbientMode")]
public enum AmbientMode { Skybox = 0, Trilight = 1, Flat = 3, Custom = 4 }
