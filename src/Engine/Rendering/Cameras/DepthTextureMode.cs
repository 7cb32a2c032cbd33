namespace Engine;

/// <summary>Whether a camera gives shaders its depth as "_CameraDepthTexture".</summary>
[ScriptType("Engine.DepthTextureMode")]
public enum DepthTextureMode { None = 0, Depth = 1 }
