using System.Numerics;

namespace Engine;

// Distance fog.
public static partial class SceneEnvironment
{
    private const float ShortestFogRange = 0.001f;

    private static readonly int FogColorId = Shader.Id("fogColor");
    private static readonly int FogRangeId = Shader.Id("fogRange");
    private static readonly int ExponentialFogKeyword = KeywordSet.Id("FOG_EXP");
    private static readonly int ExponentialSquaredFogKeyword = KeywordSet.Id("FOG_EXP2");

    [ScriptMember]
    public static bool Fog { get; set => SetFog(ref field, value); }

    [ScriptMember] public static FogMode FogMode { get; set => SetFog(ref field, value); }

    [ScriptMember] public static Color FogColor { get; set => SetFog(ref field, value); }

    /// <summary>The distance at which linear fog begins, in metres.</summary>
    [ScriptMember] public static float FogStart { get; set => SetFog(ref field, value); }

    /// <summary>The distance at which linear fog becomes opaque, in metres.</summary>
    [ScriptMember] public static float FogEnd { get; set => SetFog(ref field, value); }

    /// <summary>The density of exponential fog, per metre.</summary>
    [ScriptMember] public static float FogDensity { get; set => SetFog(ref field, value); }

    private static void ResetFog()
    {
        Fog = false;
        FogMode = FogMode.Linear;
        FogColor = new Color(0.5f, 0.5f, 0.5f);
        FogStart = 0f;
        FogEnd = 300f;
        FogDensity = 0.01f;
    }

    private static void SetFog<T>(ref T storage, T value)
    {
        storage = value;
        PublishFog();
    }

    private static void PublishFog()
    {
        var range = MathF.Max(FogEnd - FogStart, ShortestFogRange);
        Shader.SetGlobalColor(FogColorId, FogColor);
        Shader.SetGlobalVector(FogRangeId, Fog ? new Vector4(1f / range, -FogStart / range, FogDensity, 0f) : Vector4.Zero);
        ShaderValues.GlobalKeywords.Set(ExponentialFogKeyword, Fog && FogMode == FogMode.Exponential);
        ShaderValues.GlobalKeywords.Set(ExponentialSquaredFogKeyword, Fog && FogMode == FogMode.ExponentialSquared);
    }
}
