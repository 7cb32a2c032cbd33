namespace SrpEngine.Lightmap;

/// <summary>The day/night clock of a scene, which scripts can run, stop, scrub, and move to a time and back.</summary>
[ScriptType("SrpEngine.Lightmap.DayNightStartup")]
public sealed class DayNightStartup : DayNightClock
{
    /// <summary>The clock turns the sun.</summary>
    [ScriptMember] public bool sunMove;

    [ScriptMember] public Gradient? sunColor = new();

    // Clock seconds that the move has still to go, and has gone.
    private float targetTime;
    private float moveBackLength;

    private float moveTimeSpeed;
    private bool updateMoveTime;
    private bool isMoveForward;

    public DayNightStartup()
    {
        mainLightColor = new Gradient();
        nfFog = new Gradient();
        heightFogNear = new Gradient();
        grassColor = new Gradient();
        skyColor = new Gradient();
    }

    /// <summary>Runs forward to a time, through midnight if need be, and stays there until <see cref="MoveBack"/>.</summary>
    /// <param name="time">The target in clock seconds.</param>
    /// <param name="speed">Clock seconds per second.</param>
    [ScriptMember]
    public void MoveToTime(float time, float speed)
    {
        time = Wrap(time);
        if (dayNightTime == time)
            return;
        moveBackLength = 0f;
        updateMoveTime = true;
        isMoveForward = true;
        moveTimeSpeed = speed;
        isUpdate = false;
        targetTime = dayNightTime < time ? time - dayNightTime : time + timeLength - dayNightTime;
    }

    /// <summary>Undoes the latest move at its speed; then the clock runs again.</summary>
    [ScriptMember] public void MoveBack() => isMoveForward = false;

    [ScriptMember] public void Stop() => isUpdate = false;

    /// <summary>Lets the clock run again.</summary>
    [ScriptMember] public void Steam() => isUpdate = true;

    private protected override IFeature CreateFeature() => new DayNight(this);

    protected override void OnFreed()
    {
        base.OnFreed();
        // A move stops the clock until it has been undone.
        isUpdate |= updateMoveTime;
        updateMoveTime = false;
    }

    protected override void OnFrame()
    {
        if (!updateMoveTime)
            base.OnFrame();
        else if (isMoveForward)
            StepForward(Time.DeltaTime * moveTimeSpeed);
        else
            StepBack(Time.DeltaTime * moveTimeSpeed);
    }

    private void StepForward(float step)
    {
        if (targetTime <= 0f)
            return;
        targetTime -= step;
        moveBackLength += step;
        dayNightTime += step;
        dayNightProg = Progress;
    }

    private void StepBack(float step)
    {
        if (moveBackLength <= 0f)
        {
            updateMoveTime = false;
            isUpdate = true;
            return;
        }
        moveBackLength -= step;
        dayNightTime -= step;
        if (dayNightTime < 0f)
            dayNightTime += timeLength;
        dayNightProg = Progress;
    }
}
