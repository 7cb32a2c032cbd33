/// <summary>A hit-stop started by an animation event.</summary>
[Saved]
public sealed class TriggerHalt
{
    public string haltEventName = "";
    public float haltDelay;
    public float haltFreeDaley;
    public float haltTime;
    public float haltSlowDown;
    public float leftTime;
}
