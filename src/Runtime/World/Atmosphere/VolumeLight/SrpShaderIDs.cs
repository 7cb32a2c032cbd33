/*
 * Looks up the ids of the shader properties once, when the class is first used, so that the fog
 * code can set values by number on every draw. The strings have to match the names in the shaders
 * exactly; the field names are free to differ, as ScatterIntensity does.
 */
namespace SrpEngine.SrpFeatures;

/// <summary>The shader properties of the volumetric fog.</summary>
internal static class SrpShaderIDs
{
    /// <summary>
    /// VolumLight sets this pair before each draw, because the blend depends on whether the fog is
    /// blurred.
    /// </summary>
    public static readonly int SrcBlendMode = Shader.Id("_SrcBlendMode");
    public static readonly int DstBlendMode = Shader.Id("_DstBlendMode");
    /// <summary>
    /// VolumLight acquires its small render targets under these two ids and blits by them; the
    /// second is used only for blurred fog.
    /// </summary>
    public static readonly int MainTex3 = Shader.Id("_MainTex3");
    public static readonly int MainTex4 = Shader.Id("_MainTex4");
    public static readonly int FogColor = Shader.Id("_ClimoraFogColor");
    public static readonly int FogStartDepth = Shader.Id("_ClimoraFogStartDepth");
    public static readonly int FogEndDepth = Shader.Id("_ClimoraFogEndDepth");
    public static readonly int FogLinearFogFactor = Shader.Id("_ClimoraFogLinearFogFactor");
    public static readonly int FogFactorMax = Shader.Id("_ClimoraFogFactorMax");
    public static readonly int FogFactorMultiplier = Shader.Id("_ClimoraFogFactorMultiplier");
    public static readonly int FogLightAbsorption = Shader.Id("_ClimoraFogLightAbsorption");
    public static readonly int FogDensity = Shader.Id("_ClimoraFogDensity");
    public static readonly int FogCloudShadowStrength = Shader.Id("_ClimoraFogCloudShadowStrength");
    public static readonly int FogDensityScatter = Shader.Id("_ClimoraFogDensityScatter");
    /// <summary>
    /// SrpFullScreenFogProfile packs several settings into each of the two parameter vectors, so
    /// the component order there must agree with the shader.
    /// </summary>
    public static readonly int SunShaftsParam1 = Shader.Id("_ClimoraFogSunShaftsParam1");
    public static readonly int SunShaftsParam2 = Shader.Id("_ClimoraFogSunShaftsParam2");
    public static readonly int SunShaftsTintColor = Shader.Id("_ClimoraFogSunShaftsTintColor");
    /// <summary>
    /// These five are arrays of LightManager.MaximumLightCount vectors, in which one index means
    /// one light.
    /// </summary>
    public static readonly int DirLightColor = Shader.Id("_ClimoraDirLightColor");
    public static readonly int DirLightViewportPosition = Shader.Id("_ClimoraDirLightViewportPosition");
    public static readonly int DirLightVar1 = Shader.Id("_ClimoraDirLightVar1");
    public static readonly int DirLightPosition = Shader.Id("_ClimoraDirLightPosition");
    public static readonly int DirLightPower = Shader.Id("_ClimoraDirLightPower");
    /// <summary>
    /// LightManager sets these two to 1, once for each material.
    /// </summary>
    public static readonly int CloudGlobalShadow = Shader.Id("_ClimoraCloudGlobalShadow");
    public static readonly int CloudGlobalShadow2 = Shader.Id("_ClimoraCloudGlobalShadow2");
    public static readonly int ScatterIntensity = Shader.Id("_ClimoraFogDirectionalLightScatterIntensity");
    /// <summary>
    /// Unlike the others, this is set as a shader global, which LightManager.Clear takes back.
    /// </summary>
    public static readonly int Time = Shader.Id("_ClimoraTime");
}
