namespace Engine;

/// <summary>Whether a light's direct light is in the scene's lightmaps. Renderers without a lightmap always get it in real time.</summary>
public enum LightBakeMode
{
    /// <summary>Lights everything in real time. For a main light, a lightmap's shadow mask adds its baked shadows.</summary>
    Realtime = 0,

    /// <summary>Baked; lightmapped renderers ignore it.</summary>
    Baked = 1,

    /// <summary>Baked, and the realtime shadows of a main light darken the lightmaps.</summary>
    Subtractive = 2,
}
