using System.Numerics;

namespace Engine;

/// <summary>The scene's sky, sun, ambient light, reflection and fog. Every change reaches the draws that follow it, even within a camera.</summary>
[ScriptType("Engine.SceneEnvironment")]
[ScriptOpen]
public static partial class SceneEnvironment
{
    public static readonly Overridable<Material?> SkyState = new(static () => sky, static value => sky = value);
    public static readonly Overridable<Color> AmbientSkyState = new(static () => ambientSky, static value => SetAmbient(ref ambientSky, value));
    public static readonly Overridable<Color> AmbientEquatorState = new(static () => ambientEquator, static value => SetAmbient(ref ambientEquator, value));
    public static readonly Overridable<Color> AmbientGroundState = new(static () => ambientGround, static value => SetAmbient(ref ambientGround, value));

    public static readonly Overridable<AmbientMode> AmbientModeState = new(static () => ambientMode, static value => SetAmbient(ref ambientMode, value));
    public static readonly Overridable<float> AmbientIntensityState = new(static () => ambientIntensity, static value => SetAmbient(ref ambientIntensity, value));
    public static readonly Overridable<Color?> AmbientLightState = new(static () => ambientLight, static value => SetAmbient(ref ambientLight, value));
    public static readonly Overridable<ReflectionMode> ReflectionModeState = new(static () => reflectionMode, static value => SetAmbient(ref reflectionMode, value));
    public static readonly Overridable<Texture?> ReflectionState = new(static () => reflection, static value => SetAmbient(ref reflection, value));
    public static readonly Overridable<float> ReflectionIntensityState = new(static () => reflectionIntensity, static value => SetAmbient(ref reflectionIntensity, value));

    private static readonly int SubtractiveShadowColorId = Shader.Id("_SubtractiveShadowColor");
    private static readonly int LightmapIntensityId = Shader.Id("_LightMapIntensity");

    private static Light? sun;
    private static Material? sky;
    private static Color ambientSky;
    private static Color ambientEquator;
    private static Color ambientGround;
    private static Color? ambientLight;
    private static AmbientMode ambientMode;
    private static float ambientIntensity;
    private static ReflectionMode reflectionMode;
    private static Texture? reflection;
    private static float reflectionIntensity;

    static SceneEnvironment() => Reset();

    /// <summary>The main light; the strongest directional light unless it is set.</summary>
    [ScriptMember]
    public static Light? Sun
    {
        get => sun != null ? sun : LightTable.BrightestDirectionalLight();
        set => sun = value;
    }

    [ScriptMember] public static Material? Sky { get => sky; set => SkyState.Write(value); }

    [ScriptMember] public static AmbientMode AmbientMode { get => ambientMode; set => AmbientModeState.Write(value); }

    [ScriptMember] public static float AmbientIntensity { get => ambientIntensity; set => AmbientIntensityState.Write(value); }

    /// <summary>The colour of flat ambient light; it follows <see cref="AmbientSky"/> until it is set.</summary>
    [ScriptMember] public static Color AmbientLight { get => ambientLight ?? AmbientSky; set => AmbientLightState.Write(value); }

    /// <summary>The value that <see cref="AmbientLight"/> was set to; null while it follows the sky colour.</summary>
    public static Color? AmbientLightOverride { get => ambientLight; set => AmbientLightState.Write(value); }

    [ScriptMember] public static Color AmbientSky { get => ambientSky; set => AmbientSkyState.Write(value); }

    [ScriptMember] public static Color AmbientEquator { get => ambientEquator; set => AmbientEquatorState.Write(value); }

    [ScriptMember] public static Color AmbientGround { get => ambientGround; set => AmbientGroundState.Write(value); }

    /// <summary>The light of <see cref="AmbientMode.Custom"/>.</summary>
    public static SphericalHarmonics CustomAmbient { get; set => SetAmbient(ref field, value); }

    public static ReflectionMode ReflectionMode { get => reflectionMode; set => ReflectionModeState.Write(value); }

    /// <summary>The <see cref="Cubemap"/> of <see cref="ReflectionMode.Custom"/>. Without one, surfaces reflect the ambient light.</summary>
    public static Texture? Reflection { get => reflection; set => ReflectionState.Write(value); }

    [ScriptMember] public static float ReflectionIntensity { get => reflectionIntensity; set => ReflectionIntensityState.Write(value); }

    /// <summary>The darkest that realtime shadows make a lightmap in subtractive mode.</summary>
    public static Color SubtractiveShadowColor { get; set => SetAmbient(ref field, value); }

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

    /// <summary>Restores the defaults and empties the lightmap table.</summary>
    public static void Reset()
    {
        Sun = null;
        Sky = null;
        AmbientLightOverride = null;
        AmbientMode = AmbientMode.Trilight;
        AmbientIntensity = 1f;
        AmbientSky = new Color(0.45f, 0.5f, 0.6f);
        AmbientEquator = new Color(0.35f, 0.37f, 0.4f);
        AmbientGround = new Color(0.2f, 0.19f, 0.18f);
        CustomAmbient = default;
        ReflectionMode = ReflectionMode.Custom;
        Reflection = null;
        ReflectionIntensity = 1f;
        SubtractiveShadowColor = new Color(0.42f, 0.48f, 0.63f);
        ResetFog();
        LightmapTable.Lightmaps = [];
        Shader.SetGlobalFloat(LightmapIntensityId, 1f);
    }

    /// <summary>Sets all values as shader globals again, in case the globals were cleared or a texture was destroyed.</summary>
    internal static void Publish()
    {
        PublishAmbient();
        PublishFog();
        if (ShaderValues.Global.IndexOf(LightmapIntensityId) < 0)
            Shader.SetGlobalFloat(LightmapIntensityId, 1f);
    }

    private static void SetAmbient<T>(ref T storage, T value)
    {
        storage = value;
        PublishAmbient();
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
