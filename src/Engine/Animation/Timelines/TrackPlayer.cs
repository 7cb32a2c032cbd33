namespace Engine;

/// <summary>One director's playback of one track.</summary>
internal abstract class TrackPlayer
{
    public abstract void Evaluate(in TimelineMoment moment);

    /// <summary>Makes the last evaluation visible without waiting for the animation step.</summary>
    public virtual void Flush()
    {
    }

    /// <summary>Lets go of the bound object.</summary>
    public virtual void Stop()
    {
    }
}
