namespace Engine;

/// <summary>Which further pictures a camera makes for its image effects.</summary>
[Flags]
public enum DepthTextureMode { None = 0, Depth = 1 }
