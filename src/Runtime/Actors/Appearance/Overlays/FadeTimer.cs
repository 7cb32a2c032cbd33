/// <summary>The progress and the completion callback of a fade in or out.</summary>
internal sealed class FadeTimer
{
    private float remaining;
    private float total;
    private Action? callback;

    public bool IsRunning { get; private set; }

    public bool IsFadeIn { get; private set; }

    public float Alpha
    {
        get
        {
            var fractionLeft = total > 0f ? remaining / total : 0f;
            return IsFadeIn ? 1f - fractionLeft : fractionLeft;
        }
    }

    /// <summary>True if a fade in this direction would cut off one in the other.</summary>
    public bool IsReversedBy(bool isFadeIn) => IsRunning && IsFadeIn != isFadeIn;

    /// <summary>Starts a fade. One that runs in the other direction gets its callback at once; one in the same direction is replaced.</summary>
    public void Start(bool isFadeIn, float seconds, Action? onEnd)
    {
        var cutOff = IsReversedBy(isFadeIn) ? callback : null;
        IsRunning = true;
        IsFadeIn = isFadeIn;
        remaining = total = seconds > 0f ? seconds : 0f;
        callback = onEnd;
        cutOff.Raise();
    }

    /// <summary>Counts this frame and calls back at the end. Returns true if the fade is over and its callback has started no other.</summary>
    public bool Advance()
    {
        remaining -= Time.DeltaTime;
        if (remaining >= 0f)
            return false;
        var onEnd = callback;
        Cancel();
        onEnd.Raise();
        return !IsRunning;
    }

    /// <summary>Ends the fade without its callback.</summary>
    public void Cancel()
    {
        IsRunning = false;
        callback = null;
    }
}
