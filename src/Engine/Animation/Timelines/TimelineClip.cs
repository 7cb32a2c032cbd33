namespace Engine;

/// <summary>A span of time on a track.</summary>
[Saved]
public class TimelineClip
{
    /// <summary>Seconds from the start of the timeline.</summary>
    public double Start;

    /// <summary>Seconds; 0 makes it as long as the animation or sound that it plays.</summary>
    public double Duration;

    /// <summary>The seconds over which an animation's weight or a sound's volume rises at the start.</summary>
    public float FadeIn;

    /// <summary>The seconds over which it falls at the end.</summary>
    public float FadeOut;

    public double End => Start + (Duration > 0.0 ? Duration : NaturalDuration);

    private protected virtual double NaturalDuration => 0.0;

    /// <summary>The end is excluded, except at the end of the timeline, so that its last frame still shows the clip.</summary>
    internal bool Contains(in TimelineMoment moment) =>
        moment.Time >= Start && (moment.Time < End || (moment.IsAtEnd && moment.Time == End));

    internal float WeightAt(double time)
    {
        var rise = FadeIn > 0f ? (time - Start) / FadeIn : 1.0;
        var fall = FadeOut > 0f ? (End - time) / FadeOut : 1.0;
        return Maths.Clamp01((float)Math.Min(rise, fall));
    }
}
