/// <summary>Overrides the scene's fog values while it is enabled. It doesn't switch fog on or off.</summary>
public sealed class CGCameraFog : Behaviour
{
    public Color color;
    public FogMode mode = FogMode.Linear;
    public float start;
    public float end;

    private Color oldColor;
    private FogMode oldFogMode;
    private float oldStart;
    private float oldEnd;

    protected override void OnEnable()
    {
        oldColor = SceneEnvironment.FogColor;
        oldFogMode = SceneEnvironment.FogMode;
        oldStart = SceneEnvironment.FogStart;
        oldEnd = SceneEnvironment.FogEnd;
        Apply(color, mode, start, end);
    }

    protected override void OnDisable() => Apply(oldColor, oldFogMode, oldStart, oldEnd);

    private static void Apply(Color color, FogMode mode, float start, float end)
    {
        SceneEnvironment.FogColor = color;
        SceneEnvironment.FogMode = mode;
        SceneEnvironment.FogStart = start;
        SceneEnvironment.FogEnd = end;
    }
}
