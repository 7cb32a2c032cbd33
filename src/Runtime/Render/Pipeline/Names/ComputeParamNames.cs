namespace SrpEngine;

/// <summary>The textures that copying compute shaders take.</summary>
public static class ComputeParamNames
{
    public const string DestTex = "_DestTex";
    public const string SourceTex = "_SourceTex";
}
