namespace SrpEngine;

/// <summary>The shader keywords that the pipeline switches for all shaders.</summary>
public static class ShaderKeywordStrings
{
    public const string MainLightShadows = "_MAIN_LIGHT_SHADOWS";
    public const string MainLightShadowCascades = "_MAIN_LIGHT_SHADOWS_CASCADE";
    public const string MainLightShadowScreen = "_MAIN_LIGHT_SHADOWS_SCREEN";
    public const string SoftShadows = "_SHADOWS_SOFT";
    public const string AdditionalLightsPixel = "_ADDITIONAL_LIGHTS";
    public const string MixedLightingSubtractive = "_MIXED_LIGHTING_SUBTRACTIVE";
    public const string LinearToSRGBConversion = "_LINEAR_TO_SRGB_CONVERSION";
    public const string Unscaled = "_UNSCALED";
    public const string OffAlphaTest = "_OFF_ALPHA_TEST";
    public const string SceneFogOff = "SCENE_FOG_OFF";
}
