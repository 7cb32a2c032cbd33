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

    [ScriptMember, Overridable(nameof(PublishFog))]
    public static partial bool Fog { get; set; }

    [ScriptMember, Overridable(nameof(PublishFog))] public static partial FogMode FogMode { get; set; }

    [ScriptMember, Overridable(nameof(PublishFog))] public static partial Color FogColor { get; set; }

    /// <summary>The distance at which linear fog begins, in metres.</summary>
    [ScriptMember, Overridable(nameof(PublishFog))] public static partial float FogStart { get; set; }

    /// <summary>The distance at which linear fog becomes opaque, in metres.</summary>
    [ScriptMember, Overridable(nameof(PublishFog))] public static partial float FogEnd { get; set; }

    /// <summary>The density of exponential fog, per metre.</summary>
    [ScriptMember, Overridable(nameof(PublishFog))] public static partial float FogDensity { get; set; }

    private static void ResetFog()
    {
        FogState.Drive(false);
        FogModeState.Drive(FogMode.Linear);
        FogColorState.Drive(new Color(0.5f, 0.5f, 0.5f));
        FogStartState.Drive(0f);
        FogEndState.Drive(300f);
        FogDensityState.Drive(0.01f);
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
