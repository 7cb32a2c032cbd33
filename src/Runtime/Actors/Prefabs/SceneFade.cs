/// <summary>A tint of the scenery started by an animation event.</summary>
[Saved]
public sealed class SceneFade
{
    public string fadeEventName = "";
    public float fadeDelay;
    public FadeColor? fadeColor;
    public float fadeIn;
    public float fadeHold;
    public float fadeOut;
}
