namespace SrpEngine;

/// <summary>Properties through which materials set how they use the depth buffer.</summary>
public static class ShaderProperties
{
    public static readonly int ZWrite = Shader.Id("_ZWrite");
    public static readonly int ZTest = Shader.Id("_ZTest");
}
