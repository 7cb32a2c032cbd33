/// <summary>Keeps its object's animator off for the first seconds.</summary>
public sealed class DelayAnimator : Behaviour
{
    /// <summary>Seconds of game time.</summary>
    public float delayTime = 5f;

    private float startTime;
    private bool needDelay;
    private Animator? ani;

    protected override void OnStart()
    {
        ani = GetComponent<Animator>();
        Delay();
    }

    protected override void OnFreed()
    {
        if (IsFreedWith(Transform))
            Delay();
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

    private void Delay()
    {
        (startTime, needDelay) = (0f, true);
        ani.OrNull()?.Enabled = false;
    }
}
