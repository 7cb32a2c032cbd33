namespace Engine;

/// <summary>The baked lighting of the renderers whose lightmap index refers to it.</summary>
[Saved]
public sealed class Lightmap
{
    public const float DefaultRange = 2f;

    /// <summary>The diffuse light, divided by <see cref="Range"/>.</summary>
    public Texture2D? Color;

    /// <summary>The main light's baked visibility, in the red channel.</summary>
    public Texture2D? ShadowMask;

    /// <summary>The light that a white texel stands for.</summary>
    public float Range = DefaultRange;

    /// <summary>The textures hold two maps side by side or four in a square, which a day/night clock cross-fades.</summary>
    public bool IsDayNightAtlas;
}
