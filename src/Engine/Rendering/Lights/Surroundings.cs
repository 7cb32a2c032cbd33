namespace Engine;

/// <summary>Gives a scene its sky, ambient light and fog: they become the <see cref="SceneEnvironment"/> when it is enabled.</summary>
public sealed class Surroundings : Behaviour
{
    public Material? Sky;

    public Color AmbientSky = SceneEnvironment.AmbientSky;

    public Color AmbientEquator = SceneEnvironment.AmbientEquator;

    public Color AmbientGround = SceneEnvironment.AmbientGround;

    public float AmbientIntensity = 1f;

    /// <inheritdoc cref="SceneEnvironment.Reflection"/>
    public Texture? Reflection;

    public bool Fog;

    public FogMode FogMode = FogMode.Linear;
    public Color FogColor = SceneEnvironment.FogColor;

    public float FogStart;

    public float FogEnd = 300f;
    public float FogDensity = 0.01f;

    protected override void OnEnable()
    {
        SceneEnvironment.Sky = Sky;
        SceneEnvironment.AmbientMode = AmbientMode.Trilight;
        SceneEnvironment.AmbientSky = AmbientSky;
        SceneEnvironment.AmbientEquator = AmbientEquator;
        SceneEnvironment.AmbientGround = AmbientGround;
        SceneEnvironment.AmbientIntensity = AmbientIntensity;
        SceneEnvironment.Reflection = Reflection;
        SceneEnvironment.Fog = Fog;
        SceneEnvironment.FogColor = FogColor;
        SceneEnvironment.FogStart = FogStart;
        SceneEnvironment.FogEnd = FogEnd;
        SceneEnvironment.FogMode = FogMode;
        SceneEnvironment.FogDensity = FogDensity;
    }
}
