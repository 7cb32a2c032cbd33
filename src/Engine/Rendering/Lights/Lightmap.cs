namespace Engine;

/// <summary>Baked light for the renderers that name its place in the scene's list.</summary>
public sealed record Lightmap(Texture2D? Color, Texture2D? ShadowMask = null);
