/// <summary>The envelope of a blink: its level rises from 0 to 1, holds and falls again.</summary>
internal sealed class BlinkTimer
{
    private float riseLeft;
    private float riseTotal;
    private float holdLeft;
    private float fallLeft;
    private float fallTotal;

    public bool IsRunning { get; private set; }

    public void Start(float riseSeconds, float holdSeconds, float fallSeconds)
    {
        IsRunning = true;
        riseLeft = riseTotal = riseSeconds;
        holdLeft = holdSeconds;
        fallLeft = fallTotal = fallSeconds;
    }

    public void Stop() => IsRunning = false;

    /// <summary>Returns the level at the start of this frame, and counts the frame.</summary>
    public float Advance()
    {
        var level = 1f;
        if (riseLeft > 0f)
        {
            level = 1f - riseLeft / riseTotal;
            riseLeft -= Time.DeltaTime;
        }
        else if (holdLeft > 0f)
        {
            holdLeft -= Time.DeltaTime;
        }
        else
        {
            level = fallLeft > 0f ? fallLeft / fallTotal : 0f;
            fallLeft -= Time.DeltaTime;
            IsRunning = fallLeft > 0f;
        }

        return level;
    }
}
