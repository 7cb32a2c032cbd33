namespace Engine;

/// <summary>The baked lighting of the renderers whose lightmap index refers to it.</summary>
public sealed record Lightmap(Texture2D? Color, Texture2D? ShadowMask = null);
