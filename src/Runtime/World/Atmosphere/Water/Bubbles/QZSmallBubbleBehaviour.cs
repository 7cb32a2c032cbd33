using SrpEngine;

/// <summary>A small bubble, which rises at a random speed around the average.</summary>
public sealed class QZSmallBubbleBehaviour : Bubble
{
    private const float Deviation = 0.75f;

    private float updriftFactor;

    protected override float Speed => averageUpdrift + updriftFactor;

    protected override void OnStart() => updriftFactor = RandomNumbers.Range(-Deviation, Deviation) * averageUpdrift;
}
