namespace Engine;

/// <summary>Vertex data beyond position, colour and first texture coordinates. Canvases always send all of it; the wish is only kept.</summary>
[Flags]
public enum ShaderChannels { None = 0, Uv1 = 1, Uv2 = 2, Uv3 = 4, Normal = 8, Tangent = 16 }
