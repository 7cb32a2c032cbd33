using System.Collections;

/// <summary>Deactivates its object a fixed time after each activation.</summary>
public sealed class DelaySetDisactive : Behaviour
{
    /// <summary>In seconds of game time.</summary>
    public float delayTime = 5f;

    protected override void OnEnable()
    {
        StopAllRoutines();
        StartRoutine(DeactivateLater());
    }

    private IEnumerator DeactivateLater()
    {
        yield return new WaitSeconds(delayTime);
        GameObject.SetActive(false);
    }
}
