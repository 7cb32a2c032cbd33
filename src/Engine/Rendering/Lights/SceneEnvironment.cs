using System.Numerics;

namespace Engine;

/// <summary>The scene's sky, sun, ambient light, reflection and fog. Every change reaches the draws that follow it, even within a camera.</summary>
[ScriptType("Engine.SceneEnvironment")]
[ScriptOpen]
public static partial class SceneEnvironment
{
    private static readonly int SubtractiveShadowColorId = Shader.Id("_SubtractiveShadowColor");
    private static readonly int LightmapIntensityId = Shader.Id("_LightMapIntensity");

    private static Light? sun;

    static SceneEnvironment() => Reset();

    /// <summary>The main light; the strongest directional light unless it is set.</summary>
    [ScriptMember]
    public static Light? Sun
    {
        get => sun != null ? sun : LightTable.BrightestDirectionalLight();
        set => sun = value;
    }

    [ScriptMember, Overridable] public static partial Material? Sky { get; set; }

    [ScriptMember, Overridable(nameof(PublishAmbient))] public static partial AmbientMode AmbientMode { get; set; }

    [ScriptMember, Overridable(nameof(PublishAmbient))] public static partial float AmbientIntensity { get; set; }

    /// <summary>The colour of flat ambient light; it follows <see cref="AmbientSky"/> until it is set.</summary>
    [ScriptMember] public static Color AmbientLight { get => AmbientLightOverride ?? AmbientSky; set => AmbientLightOverride = value; }

    /// <summary>The value that <see cref="AmbientLight"/> was set to; null while it follows the sky colour.</summary>
    [Overridable(nameof(PublishAmbient))] public static partial Color? AmbientLightOverride { get; set; }

    [ScriptMember, Overridable(nameof(PublishAmbient))] public static partial Color AmbientSky { get; set; }

    [ScriptMember, Overridable(nameof(PublishAmbient))] public static partial Color AmbientEquator { get; set; }

    [ScriptMember, Overridable(nameof(PublishAmbient))] public static partial Color AmbientGround { get; set; }

    /// <summary>The light of <see cref="AmbientMode.Custom"/>.</summary>
    public static SphericalHarmonics CustomAmbient
    {
        get;
        set
        {
            field = value;
            PublishAmbient();
        }
    }

    [Overridable(nameof(PublishAmbient))] public static partial ReflectionMode ReflectionMode { get; set; }

    /// <summary>The <see cref="Cubemap"/> of <see cref="ReflectionMode.Custom"/>. Without one, surfaces reflect the ambient light.</summary>
    [Overridable(nameof(PublishAmbient))] public static partial Texture? Reflection { get; set; }

    [ScriptMember, Overridable(nameof(PublishAmbient))] public static partial float ReflectionIntensity { get; set; }

    /// <summary>The darkest that realtime shadows make a lightmap in subtractive mode.</summary>
    [Overridable(nameof(PublishAmbient))] public static partial Color SubtractiveShadowColor { get; set; }

    /// <summary>The ambient light as spherical harmonics.</summary>
    public static SphericalHarmonics AmbientProbe => AmbientMode switch
    {
        AmbientMode.Custom => CustomAmbient,
        AmbientMode.Flat => Gradient(AmbientLight, AmbientLight, AmbientLight),
        _ => Gradient(AmbientSky, AmbientEquator, AmbientGround),
    };

    /// <summary>The cubemap that is reflected outside all probes, or null.</summary>
    internal static Texture? DefaultReflection => ReflectionMode == ReflectionMode.Custom ? Reflection : null;

    /// <summary>The interpolated light probe at a position; the ambient probe outside every <see cref="LightProbeGrid"/>.</summary>
    public static SphericalHarmonics ProbeAt(Vector3 position)
    {
        var grid = LightProbeGrid.Containing(position);
        return grid != null ? grid.Sample(position) : AmbientProbe;
    }

    /// <summary>Whether the light probe at a position varies only with height, for which GRADIENT_AMBIENT is a cheaper variant.</summary>
    public static bool IsGradientAt(Vector3 position) => AmbientMode != AmbientMode.Custom && LightProbeGrid.Containing(position) == null;

    /// <summary>Restores the defaults, as for another map. What is still there keeps its overrides, and a sun stays.</summary>
    public static void Reset()
    {
        SkyState.Drive(null);
        AmbientLightOverrideState.Drive(null);
        AmbientModeState.Drive(AmbientMode.Trilight);
        AmbientIntensityState.Drive(1f);
        AmbientSkyState.Drive(new Color(0.45f, 0.5f, 0.6f));
        AmbientEquatorState.Drive(new Color(0.35f, 0.37f, 0.4f));
        AmbientGroundState.Drive(new Color(0.2f, 0.19f, 0.18f));
        CustomAmbient = default;
        ReflectionModeState.Drive(ReflectionMode.Custom);
        ReflectionState.Drive(null);
        ReflectionIntensityState.Drive(1f);
        SubtractiveShadowColorState.Drive(new Color(0.42f, 0.48f, 0.63f));
        ResetFog();
        Shader.GlobalState.Drive(LightmapIntensityId, PropertyValue.From(1f));
        Publish();
    }

    /// <summary>Sets all values as shader globals again, in case the globals were cleared or a texture was destroyed.</summary>
    internal static void Publish()
    {
        PublishAmbient();
        PublishFog();
        if (ShaderValues.Global.IndexOf(LightmapIntensityId) < 0)
            Shader.SetGlobalFloat(LightmapIntensityId, 1f);
    }

    private static void PublishAmbient()
    {
        ObjectBindings.SetLightProbe(AmbientProbe);
        ObjectBindings.SetReflection(null);
        Shader.SetGlobalColor(SubtractiveShadowColorId, SubtractiveShadowColor);
    }

    private static SphericalHarmonics Gradient(Color sky, Color equator, Color ground) =>
        SphericalHarmonics.FromGradient(sky.ToLinear() * AmbientIntensity, equator.ToLinear() * AmbientIntensity, ground.ToLinear() * AmbientIntensity);
}
