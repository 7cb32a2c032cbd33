/*
 * Resolves shader property names to integer ids once, when the class is initialised, so that
 * recording code passes ints instead of strings. The string is what ties an id to a shader: it
 * must match the property's name there, whereas the field can be renamed freely. The ids serve
 * both as keys in a sheet's property block and as names of global textures.
 */
namespace QZPostProcessing;

/// <summary>The shader property ids of the layer post stack.</summary>
internal static class QZShaderIDs
{
    /// <summary>
    /// Set as a global by the full-screen blits, not in a sheet, so it keeps its last texture until
    /// BuildCommandBuffers resets it at the end of a frame.
    /// </summary>
    public static readonly int MainTex = Shader.Id("_MainTex");
    public static readonly int UVTransform = Shader.Id("_UVTransform");
    public static readonly int Threshold = Shader.Id("_Threshold");
    public static readonly int SampleScale = Shader.Id("_SampleScale");
    public static readonly int BloomTex = Shader.Id("_BloomTex");
    public static readonly int Bloom_Settings = Shader.Id("_Bloom_Settings");
    public static readonly int Bloom_DirtTex = Shader.Id("_Bloom_DirtTex");
    public static readonly int Bloom_DirtTileOffset = Shader.Id("_Bloom_DirtTileOffset");
    public static readonly int Lut2D = Shader.Id("_Lut2D");
    /// <summary>
    /// Goes to two sheets with different contents: the bake parameters for the LUT baker, the
    /// sample parameters for the uber shader.
    /// </summary>
    public static readonly int Lut2D_Params = Shader.Id("_Lut2D_Params");
    public static readonly int UserLut2D_Params = Shader.Id("_UserLut2D_Params");
    public static readonly int ColorBalance = Shader.Id("_ColorBalance");
    public static readonly int ColorFilter = Shader.Id("_ColorFilter");
    public static readonly int HueSatCon = Shader.Id("_HueSatCon");
    public static readonly int ChannelMixerRed = Shader.Id("_ChannelMixerRed");
    public static readonly int ChannelMixerGreen = Shader.Id("_ChannelMixerGreen");
    public static readonly int ChannelMixerBlue = Shader.Id("_ChannelMixerBlue");
    public static readonly int Lift = Shader.Id("_Lift");
    public static readonly int InvGamma = Shader.Id("_InvGamma");
    public static readonly int Gain = Shader.Id("_Gain");
    public static readonly int Brightness = Shader.Id("_Brightness");
    public static readonly int Curves = Shader.Id("_Curves");
    public static readonly int DepthOfFieldTemp = Shader.Id("_DepthOfFieldTemp");
    public static readonly int DepthOfFieldTex = Shader.Id("_DepthOfFieldTex");
    public static readonly int Distance = Shader.Id("_Distance");
    public static readonly int LensCoeff = Shader.Id("_LensCoeff");
    public static readonly int MaxCoC = Shader.Id("_MaxCoC");
    public static readonly int RcpMaxCoC = Shader.Id("_RcpMaxCoC");
    public static readonly int RcpAspect = Shader.Id("_RcpAspect");
    public static readonly int CoCTex = Shader.Id("_CoCTex");
}
