using System.Numerics;

/// <summary>A smaller rig whose offset turns smoothly with the target. It lifts the camera above the ground, not itself, and ignores water.</summary>
[ScriptType]
public sealed class CameraFollow2 : OrbitCamera
{
    private const float DefaultDistance = 9f;
    private const float OffsetSmoothing = 5f;
    private const float GroundClearance = 0.5f;

    private Vector3 currentOffset;
    private Transform? cameraTransform;
    private Vector3 cameraLocalPosition;

    public CameraFollow2() => Distance = DefaultDistance;

    /// <summary>The rig on this object, which is added if there is none.</summary>
    [ScriptMember]
    public static CameraFollow2 Bind(GameObject go)
    {
        ArgumentNullException.ThrowIfNull(go);
        return go.GetOrAddComponent<CameraFollow2>();
    }

    public override void Pinch(float delta)
    {
        if (AllowZoom)
            Distance = ClampDistance(Distance - MetresPerPinchUnit * delta);
    }

    protected override void OnStart()
    {
        focalPoint = new GameObject(FocalPointName).Transform;
        MoveToTarget();
        base.OnStart();
        cameraTransform = GetComponentInChildren<Camera>().OrNull()?.Transform;
        if (cameraTransform != null)
            cameraLocalPosition = cameraTransform.LocalPosition;
    }

    protected override void OnFrame()
    {
        if (Target == null || FocalPoint is not { } focus)
            return;
        currentOffset = Vector3.Lerp(currentOffset, Target.DirectionToWorld(TargetOffset), Maths.Clamp01(OffsetSmoothing * Time.DeltaTime));
        focus.Position = Target.Position + currentOffset;
    }

    protected override void OnLateFrame()
    {
        if (Target == null || FocalPoint is not { } focus)
            return;
        Smooth();
        PlaceRig(OrbitPosition(focus.Position), focus.Position);
        if (cameraTransform != null)
        {
            // A camera on the rig's own object has just been placed, and has no local position to return to.
            if (cameraTransform != Transform)
                cameraTransform.LocalPosition = cameraLocalPosition;
            cameraTransform.Position = AboveGround(cameraTransform.Position, GroundClearance, 1 << GameLayers.Walkable);
        }
        CarryListener();
    }
}
