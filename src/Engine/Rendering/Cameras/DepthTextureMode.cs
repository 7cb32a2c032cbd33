namespace Engine;

/// <summary>Whether a camera gives shaders its depth as "_CameraDepthTexture".</summary>
public enum DepthTextureMode { None = 0, Depth = 1 }
