namespace SrpEngine.Terrain;

/// <summary>The keywords of the terrain's shaders.</summary>
public static class TerrainKeyword
{
    public const string KEYWORD_ENABLE_TERRAIN_EFFECT_TOUCH = "ENABLE_TERRAIN_EFFECT_TOUCH";
    public const string KEYWORD_ENABLE_TERRAIN_CBUFFER = "ENABLE_TERRAIN_CBUFFER";
    public const string KEYWORD_ENABLE_TERRAIN_MASK = "ENABLE_TERRAIN_MASK";
    public const string KEYWORD_ENABLE_CAUSTICS_TEX = "ENABLE_CAUSTICS_TEX";

    // Which optional textures exist, so that the shader samples no others.
    internal const string Normalmap = "TERRAIN_NORMALMAP";
    internal const string SplatIds = "TERRAIN_SPLAT_IDS";
    internal const string SplatNormalMaps = "TERRAIN_SPLAT_NORMAL_MAPS";
    internal const string SplatMaskMaps = "TERRAIN_SPLAT_MASK_MAPS";
}
