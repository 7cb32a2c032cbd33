namespace Engine;

/// <summary>
/// Gives a scene its sky, ambient light and fog: they become the <see cref="SceneEnvironment"/> while it is enabled. Colours that are left out
/// stay as they are. What a clock, a weather or a sky sets shows over the surroundings that a map begins with, and below those that are shown
/// later, such as a cave's.
/// </summary>
public sealed class Surroundings : Behaviour
{
    private OverrideSet overrides = new();

    public Material? Sky;

    public Color AmbientSky;

    public Color AmbientEquator;

    public Color AmbientGround;

    public float AmbientIntensity = 1f;

    /// <inheritdoc cref="SceneEnvironment.Reflection"/>
    public Cubemap? Reflection;

    public bool Fog;

    public FogMode FogMode = FogMode.Linear;
    public Color FogColor;

    public float FogStart;

    public float FogEnd = 300f;
    public float FogDensity = 0.01f;

    // A clock, a weather or a sky may go on from map to map.
    protected override void OnCreate() => overrides = new OverrideSet(rank: GameObject.Scene is { IsStartingMap: true } ? -1 : 0);

    protected override void OnEnable()
    {
        overrides.Set(SceneEnvironment.SkyState, Sky);
        overrides.Set(SceneEnvironment.AmbientModeState, AmbientMode.Trilight);
        SetColor(SceneEnvironment.AmbientSkyState, AmbientSky);
        SetColor(SceneEnvironment.AmbientEquatorState, AmbientEquator);
        SetColor(SceneEnvironment.AmbientGroundState, AmbientGround);
        overrides.Set(SceneEnvironment.AmbientIntensityState, AmbientIntensity);
        overrides.Set(SceneEnvironment.ReflectionState, Reflection);
        overrides.Set(SceneEnvironment.FogState, Fog);
        overrides.Set(SceneEnvironment.FogModeState, FogMode);
        SetColor(SceneEnvironment.FogColorState, FogColor);
        overrides.Set(SceneEnvironment.FogStartState, FogStart);
        overrides.Set(SceneEnvironment.FogEndState, FogEnd);
        overrides.Set(SceneEnvironment.FogDensityState, FogDensity);
    }

    protected override void OnDisable() => overrides.Clear();

    private void SetColor(Overridable<Color> state, Color color)
    {
        if (color != default)
            overrides.Set(state, color);
    }
}
