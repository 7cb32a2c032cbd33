/*
 * Lays this component's fields over the scene's environment states before its camera culls and
 * withdraws them once it has rendered, so they are in force just for that span. The overrides
 * gather in one OverrideSet, which OnBeforeCull fills and both OnAfterRender and OnDisable empty.
 */
namespace Brennik;

/// <summary>Gives the camera on its object ambient light, reflection and fog settings of its own while it renders.</summary>
[ScriptType("Brennik.CameraEnvLighting")]
public sealed class CameraEnvLighting : Behaviour
{
    private readonly OverrideSet overrides = new();

    public ReflectionMode reflectionMode = ReflectionMode.Custom;

    [ScriptMember] public AmbientMode AmbientMode = AmbientMode.Trilight;
    /// <summary>
    /// An untouched field still counts: this 0 replaces the scene's intensity instead of leaving it
    /// as it is.
    /// </summary>
    [ScriptMember] public float AmbientIntensity;
    [ScriptMember] public Color AmbientLight;
    [ScriptMember] public Color AmbientSkyColor;
    [ScriptMember] public Color AmbientEquatorColor;
    [ScriptMember] public Color AmbientGroundColor;
    [ScriptMember] public Cubemap? CustomReflection;
    [ScriptMember] public float ReflectionIntensity = 1f;
    [ScriptMember] public bool Fog;

    protected override void OnBeforeCull()
    {
        overrides.Set(SceneEnvironment.ReflectionModeState, reflectionMode);
        overrides.Set(SceneEnvironment.AmbientModeState, AmbientMode);
        overrides.Set(SceneEnvironment.AmbientIntensityState, AmbientIntensity);
        overrides.Set(SceneEnvironment.AmbientLightOverrideState, AmbientLight);
        overrides.Set(SceneEnvironment.AmbientSkyState, AmbientSkyColor);
        overrides.Set(SceneEnvironment.AmbientEquatorState, AmbientEquatorColor);
        overrides.Set(SceneEnvironment.AmbientGroundState, AmbientGroundColor);
        overrides.Set(SceneEnvironment.ReflectionState, CustomReflection);
        overrides.Set(SceneEnvironment.ReflectionIntensityState, ReflectionIntensity);
        overrides.Set(SceneEnvironment.FogState, Fog);
    }

    protected override void OnAfterRender() => overrides.Clear();

    /// <summary>
    /// Covers a disable between culling and the end of rendering, which could otherwise leave the
    /// overrides in place.
    /// </summary>
    protected override void OnDisable() => overrides.Clear();
}
