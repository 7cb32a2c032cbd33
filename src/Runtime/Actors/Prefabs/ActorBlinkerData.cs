/// <summary>The timing of a blink in seconds.</summary>
[Saved]
public sealed class ActorBlinkerData
{
    public float blinkFadeIn;
    public float blinkFadeHold;
    public float blinkFadeOut;
}
