/// <summary>Keeps its object's animator off for the first seconds.</summary>
public sealed class DelayAnimator : Behaviour
{
    /// <summary>Seconds of game time.</summary>
    public float delayTime = 5f;

    private float startTime;
    private bool needDelay = true;
    private Animator? ani;

    protected override void OnStart()
    {
        ani = GetComponent<Animator>();
        ani.OrNull()?.Enabled = false;
    }

    protected override void OnFrame()
    {
        if (!needDelay || ani == null)
            return;
        startTime += Time.DeltaTime;
        if (startTime < delayTime)
            return;
        needDelay = false;
        ani.Enabled = true;
    }
}
