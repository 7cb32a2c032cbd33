using System.Numerics;

/// <summary>The shake parameters that prefabs store for an event. It moves no camera: scripts do, with <see cref="CameraShake"/>.</summary>
[Saved]
public sealed class ActorTriggerCameraShake : ActorTriggerBase
{
    [Saved("duration")] public float Duration { get; init; } = 0.25f;

    [Saved("intensity")] public Vector3 Intensity { get; init; } = new(0f, 0.25f, 0.25f);

    [Saved("damper")] public AnimationCurve? Damper { get; init; } = AnimationCurve.Linear(0f, 1f, 1f, 0f);

    protected override void OnEventTriggered(Transform source, Transform? target, AnimatorStateInfo state)
    {
    }
}
