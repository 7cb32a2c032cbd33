/// <summary>The ids of the material properties that actor components write.</summary>
public static class ShaderProperty
{
    public static int SrcBlend { get; } = Shader.Id("_SrcBlend");

    public static int DstBlend { get; } = Shader.Id("_DstBlend");

    public static int ZWrite { get; } = Shader.Id("_ZWrite");

    public static int CullMode { get; } = Shader.Id("_CullMode");

    public static int MainColor { get; } = Shader.Id("_MainColor");

    public static int Color { get; } = Shader.Id("_Color");

    public static int RimIntensity { get; } = Shader.Id("_RimIntensity");

    public static int RimFresnel { get; } = Shader.Id("_RimFresnel");

    public static int RimColor { get; } = Shader.Id("_RimBingDongColor");

    public static int PostEffectType { get; } = Shader.Id("_PostEffectType");

    public static int PostEffectParam { get; } = Shader.Id("_PostEffectParam");
}
