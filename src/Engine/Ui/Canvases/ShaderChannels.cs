namespace Engine;

/// <summary>Vertex channels beyond position, colour and the first UV set. Canvases always send all channels; the flags are only stored.</summary>
[Flags]
public enum ShaderChannels { None = 0, Uv1 = 1, Uv2 = 2, Uv3 = 4, Normal = 8, Tangent = 16 }
