/// <summary>Plays one timeline after another. The first must hold its last frame (<see cref="WrapMode.ClampForever"/>).</summary>
public sealed class CGNext : Behaviour
{
    public TimelineDirector? current;
    public TimelineDirector? next;

    private const double EndToleranceSeconds = 0.0001;

    protected override void OnFrame()
    {
        if (current == null || next == null || current.State != DirectorState.Playing)
            return;
        if (Math.Abs(current.Time - current.Duration) >= EndToleranceSeconds)
            return;
        current.Stop();
        next.Play();
        Log.Info("Play: " + next.Name, this);
    }
}
