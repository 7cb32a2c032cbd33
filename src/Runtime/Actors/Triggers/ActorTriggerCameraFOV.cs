/// <summary>
/// The field-of-view parameters that prefabs store for an event. It only notes the camera that they are meant for: scripts zoom, with
/// <see cref="OrbitCamera.TweenFieldOfView"/>.
/// </summary>
[Saved]
public sealed class ActorTriggerCameraFOV : ActorTriggerBase
{
    [Saved("filedOfView")] public float FiledOfView { get; init; } = -5f;

    [Saved("duration")] public float Duration { get; init; } = 0.5f;

    /// <summary>The main camera at the last event.</summary>
    public Camera? MainCamera { get; private set; }

    /// <summary>The rig that carried it.</summary>
    public CameraFollow? CameraFollow { get; private set; }

    protected override void OnEventTriggered(Transform source, Transform? target, AnimatorStateInfo state)
    {
        MainCamera = Camera.Main;
        if (MainCamera != null)
            CameraFollow = MainCamera.GetComponentInParent<CameraFollow>();
    }
}
