namespace Brennik;

/// <summary>Gives the camera on its object ambient light, reflection and fog settings of its own while it renders.</summary>
[ScriptType("Brennik.CameraEnvLighting")]
public sealed class CameraEnvLighting : Behaviour
{
    private Settings? original;

    public ReflectionMode reflectionMode = ReflectionMode.Custom;

    [ScriptMember] public AmbientMode AmbientMode = AmbientMode.Trilight;
    [ScriptMember] public float AmbientIntensity;
    [ScriptMember] public Color AmbientLight;
    [ScriptMember] public Color AmbientSkyColor;
    [ScriptMember] public Color AmbientEquatorColor;
    [ScriptMember] public Color AmbientGroundColor;
    [ScriptMember] public Texture? CustomReflection;
    [ScriptMember] public float ReflectionIntensity = 1f;
    [ScriptMember] public bool Fog;

    protected override void OnBeforeCull()
    {
        original ??= Settings.Current;
        new Settings(
            reflectionMode, AmbientMode, AmbientIntensity, AmbientLight, AmbientSkyColor, AmbientEquatorColor, AmbientGroundColor,
            CustomReflection, ReflectionIntensity, Fog).Apply();
    }

    protected override void OnAfterRender() => Restore();

    protected override void OnDisable() => Restore();

    private void Restore()
    {
        original?.Apply();
        original = null;
    }

    private readonly record struct Settings(
        ReflectionMode ReflectionMode, AmbientMode Mode, float Intensity, Color? Flat, Color Sky, Color Equator, Color Ground,
        Texture? Reflection, float ReflectionIntensity, bool Fog)
    {
        public static Settings Current => new(
            SceneEnvironment.ReflectionMode, SceneEnvironment.AmbientMode, SceneEnvironment.AmbientIntensity, SceneEnvironment.AmbientLightOverride,
            SceneEnvironment.AmbientSky, SceneEnvironment.AmbientEquator, SceneEnvironment.AmbientGround,
            SceneEnvironment.Reflection, SceneEnvironment.ReflectionIntensity, SceneEnvironment.Fog);

        public void Apply()
        {
            SceneEnvironment.ReflectionMode = ReflectionMode;
            SceneEnvironment.AmbientMode = Mode;
            SceneEnvironment.AmbientIntensity = Intensity;
            SceneEnvironment.AmbientLightOverride = Flat;
            SceneEnvironment.AmbientSky = Sky;
            SceneEnvironment.AmbientEquator = Equator;
            SceneEnvironment.AmbientGround = Ground;
            SceneEnvironment.Reflection = Reflection;
            SceneEnvironment.ReflectionIntensity = ReflectionIntensity;
            SceneEnvironment.Fog = Fog;
        }
    }
}
