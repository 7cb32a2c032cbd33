/// <summary>An event at a normalized time of an animation state.</summary>
[Saved]
public sealed class TimeLineData
{
    public string TimeLineEvent = "";
    public float NormalizedTime;
    public string TimeLineBtnName = "";
}
