namespace Engine;

/// <summary>Gives a scene its sky, ambient light and fog: they become the <see cref="SceneEnvironment"/> while it is enabled.</summary>
public sealed class Surroundings : Behaviour
{
    // The newest comes last, and is the one that shows.
    private static readonly List<Surroundings> InForce = [];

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

    // The environment from before this one, as scripts had left it.
    private EnvironmentValues covered;

    protected override void OnEnable()
    {
        covered = EnvironmentValues.Read();
        InForce.Add(this);
        new EnvironmentValues(
            Sky, AmbientMode.Trilight, AmbientSky, AmbientEquator, AmbientGround, AmbientIntensity, Reflection,
            Fog, FogMode, FogColor, FogStart, FogEnd, FogDensity).Write();
    }

    protected override void OnDisable()
    {
        var index = InForce.IndexOf(this);
        InForce.RemoveAt(index);
        if (index == InForce.Count)
            covered.Write();
        else
            InForce[index].covered = covered;
    }
}
