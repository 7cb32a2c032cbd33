namespace Engine;

/// <summary>Everything about the <see cref="SceneEnvironment"/> that <see cref="Surroundings"/> set.</summary>
internal readonly record struct EnvironmentValues(
    Material? Sky,
    AmbientMode AmbientMode,
    Color AmbientSky,
    Color AmbientEquator,
    Color AmbientGround,
    float AmbientIntensity,
    Texture? Reflection,
    bool Fog,
    FogMode FogMode,
    Color FogColor,
    float FogStart,
    float FogEnd,
    float FogDensity)
{
    /// <summary>The scene's own values, without overrides.</summary>
    public static EnvironmentValues Read() => new(
        SceneEnvironment.SkyState.OwnValue(),
        SceneEnvironment.AmbientModeState.OwnValue(),
        SceneEnvironment.AmbientSkyState.OwnValue(),
        SceneEnvironment.AmbientEquatorState.OwnValue(),
        SceneEnvironment.AmbientGroundState.OwnValue(),
        SceneEnvironment.AmbientIntensityState.OwnValue(),
        SceneEnvironment.ReflectionState.OwnValue(),
        SceneEnvironment.FogState.OwnValue(),
        SceneEnvironment.FogModeState.OwnValue(),
        SceneEnvironment.FogColorState.OwnValue(),
        SceneEnvironment.FogStartState.OwnValue(),
        SceneEnvironment.FogEndState.OwnValue(),
        SceneEnvironment.FogDensityState.OwnValue());

    public void Write()
    {
        SceneEnvironment.Sky = Sky;
        SceneEnvironment.AmbientMode = AmbientMode;
        SceneEnvironment.AmbientSky = AmbientSky;
        SceneEnvironment.AmbientEquator = AmbientEquator;
        SceneEnvironment.AmbientGround = AmbientGround;
        SceneEnvironment.AmbientIntensity = AmbientIntensity;
        SceneEnvironment.Reflection = Reflection;
        SceneEnvironment.Fog = Fog;
        SceneEnvironment.FogMode = FogMode;
        SceneEnvironment.FogColor = FogColor;
        SceneEnvironment.FogStart = FogStart;
        SceneEnvironment.FogEnd = FogEnd;
        SceneEnvironment.FogDensity = FogDensity;
    }
}
