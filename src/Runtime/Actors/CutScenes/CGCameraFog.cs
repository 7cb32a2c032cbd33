/// <summary>Overrides the scene's fog values while it is enabled. It doesn't switch fog on or off.</summary>
public sealed class CGCameraFog : Behaviour
{
    public Color color;
    public FogMode mode = FogMode.Linear;
    public float start;
    public float end;

    private readonly OverrideSet overrides = new();

    protected override void OnEnable()
    {
        overrides.Set(SceneEnvironment.FogColorState, color);
        overrides.Set(SceneEnvironment.FogModeState, mode);
        overrides.Set(SceneEnvironment.FogStartState, start);
        overrides.Set(SceneEnvironment.FogEndState, end);
    }

    protected override void OnDisable() => overrides.Restore();
}
