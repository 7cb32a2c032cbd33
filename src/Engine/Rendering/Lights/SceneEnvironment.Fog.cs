using System.Numerics;

namespace Engine;

// Distance fog.
public static partial class SceneEnvironment
{
    private const float ShortestFogRange = 0.001f;

    public static readonly Overridable<bool> FogState = new(static () => hasFog, static value => SetFog(ref hasFog, value));
    public static readonly Overridable<FogMode> FogModeState = new(static () => fogMode, static value => SetFog(ref fogMode, value));
    public static readonly Overridable<Color> FogColorState = new(static () => fogColor, static value => SetFog(ref fogColor, value));
    public static readonly Overridable<float> FogStartState = new(static () => fogStart, static value => SetFog(ref fogStart, value));
    public static readonly Overridable<float> FogEndState = new(static () => fogEnd, static value => SetFog(ref fogEnd, value));
    public static readonly Overridable<float> FogDensityState = new(static () => fogDensity, static value => SetFog(ref fogDensity, value));

    private static readonly int FogColorId = Shader.Id("fogColor");
    private static readonly int FogRangeId = Shader.Id("fogRange");
    private static readonly int ExponentialFogKeyword = KeywordSet.Id("FOG_EXP");
    private static readonly int ExponentialSquaredFogKeyword = KeywordSet.Id("FOG_EXP2");

    private static bool hasFog;
    private static FogMode fogMode;
    private static Color fogColor;
    private static float fogStart;
    private static float fogEnd;
    private static float fogDensity;

    [ScriptMember]
    public static bool Fog { get => hasFog; set => FogState.Write(value); }

    [ScriptMember] public static FogMode FogMode { get => fogMode; set => FogModeState.Write(value); }

    [ScriptMember] public static Color FogColor { get => fogColor; set => FogColorState.Write(value); }

    /// <summary>The distance at which linear fog begins, in metres.</summary>
    [ScriptMember] public static float FogStart { get => fogStart; set => FogStartState.Write(value); }

    /// <summary>The distance at which linear fog becomes opaque, in metres.</summary>
    [ScriptMember] public static float FogEnd { get => fogEnd; set => FogEndState.Write(value); }

    /// <summary>The density of exponential fog, per metre.</summary>
    [ScriptMember] public static float FogDensity { get => fogDensity; set => FogDensityState.Write(value); }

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
