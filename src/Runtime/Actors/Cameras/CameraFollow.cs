using System.Numerics;

/// <summary>The game's camera rig. It stays above ground and water, can swing behind its target, and drives distance culling.</summary>
[ScriptType]
public sealed class CameraFollow : OrbitCamera
{
    // Scripts keep these values on the rig, which doesn't read them.
    [ScriptMember] public bool IsChangeAngle;
    [ScriptMember] public float autoRotationCD = 2f;
    [ScriptMember] public float autoRotationSpeedX = 30f;
    [ScriptMember] public float autoRotationSpeedY = 30f;
    [ScriptMember] public float bestRotationX = 105f;

    private const float DefaultDistance = 12f;
    private const float GroundClearance = 1.5f;
    private const float PitchTolerance = 0.1f;
    private const float DistanceTolerance = 0.01f;
    private const float PinchPerSwipeUnit = 2f;
    private const float AutoSwipePerSecond = 50f;

    private static readonly Vector3 freeCameraLocalPosition = new(0f, 0f, -3f);

    private AutoRotator autoRotator;

    /// <summary>The camera that the disabled rig has set free, and where it was on the rig.</summary>
    private Transform? freeCamera;
    private Vector3 cameraLocalPosition;

    public CameraFollow() => Distance = DefaultDistance;

    public override Transform? Target
    {
        get => base.Target;
        set
        {
            if (value == null || value != base.Target)
                base.Target = value;
        }
    }

    /// <summary>Freezes the rig and the distance culling.</summary>
    [ScriptMember] public bool StopCameraUpdate { get; set; }

    /// <summary>Swings the rig behind its target.</summary>
    [ScriptMember] public bool AutoRotation { get; set; }

    /// <summary>The rig on this object, which is added if there is none.</summary>
    [ScriptMember]
    public static CameraFollow Bind(GameObject go)
    {
        ArgumentNullException.ThrowIfNull(go);
        return go.GetOrAddComponent<CameraFollow>();
    }

    [ScriptMember] public void SetDistanceChangeCallback(Action? callback) => DistanceChanged = callback;

    /// <summary>Scripts report flight here; the rig follows a flying target like any other.</summary>
    [ScriptMember]
    public void SetIsFlyState(bool isFlyState)
    {
    }

    /// <summary>Creates a focal point, or destroys the current one and takes over the given object.</summary>
    [ScriptMember]
    public void CreateFocalPoint(GameObject? focal_point = null)
    {
        if (focal_point != null && focalPoint != null && focalPoint.GameObject != focal_point)
            Destroy(focalPoint.GameObject);
        focalPoint = (focal_point != null ? focal_point : new GameObject(FocalPointName)).Transform;
        MoveToTarget();
    }

    /// <summary>Forgets the focal point without destroying it; the rig holds still until it gets another.</summary>
    [ScriptMember] public void ClearFocalPoint() => focalPoint = null;

    /// <summary>Turns smoothly to a pitch and yaw.</summary>
    [ScriptMember, Finite]
    public void ChangeAngle(Vector2 new_angle)
    {
        OriginAngle = angle = new_angle;
        autoRotator = default;
    }

    public override void SyncImmediate()
    {
        if (Target == null)
            return;
        MoveToTarget();
        autoRotator = default;
    }

    /// <summary>The distance callback runs twice: before and after clamping.</summary>
    public override void Pinch(float delta)
    {
        if (!AllowZoom)
            return;
        Distance -= MetresPerPinchUnit * delta;
        Distance = ClampDistance(Distance);
    }

    protected override void OnCreate()
    {
        if (focalPoint == null)
            CreateFocalPoint();
    }

    protected override void OnFrame()
    {
        if (StopCameraUpdate)
            return;
        CameraCullObjMgr.Instance.UpdateCull();
        if (Target == null)
            return;
        if (!AutoRotation)
            autoRotator = default;
        else if (AllowYRotation && autoRotator.Step(Target.Position - Transform.Position, Target.Forward, Time.DeltaTime) is not 0f and var direction)
            Swipe(direction * Time.DeltaTime * AutoSwipePerSecond, 0f);
    }

    protected override void OnLateFrame()
    {
        if (StopCameraUpdate || Target == null || FocalPoint is not { } focus)
            return;
        focus.Position = Target.Position + TargetOffset;
        UpdateCacheTransform(focus.Position);
        CarryListener();
    }

    protected override void OnEnable()
    {
        // Whoever has moved the camera since wants it there.
        if (freeCamera != null && freeCamera.LocalPosition.IsNear(freeCameraLocalPosition))
            freeCamera.LocalPosition = cameraLocalPosition;
        freeCamera = null;
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        AutoRotation = false;
        freeCamera = GetComponentInChildren<Camera>().OrNull()?.Transform;
        if (freeCamera == null || freeCamera == Transform)
        {
            freeCamera = null;
            return;
        }
        cameraLocalPosition = freeCamera.LocalPosition;
        freeCamera.LocalPosition = freeCameraLocalPosition;
    }

    /// <summary>At the lowest pitch a vertical swipe zooms, as long as there is room to.</summary>
    private protected override void SwipeVertically(float y)
    {
        var canZoom = (y > 0f && Distance - MinDistance > DistanceTolerance) || (y < 0f && MaxDistance - Distance > DistanceTolerance);
        if (canZoom && MathF.Abs(angle.X - MinPitchAngle) <= PitchTolerance)
            Pinch(PinchPerSwipeUnit * y);
        else
            base.SwipeVertically(y);
    }

    private void UpdateCacheTransform(Vector3 focus)
    {
        Smooth();
        var groundAndWater = (1 << GameLayers.Walkable) | (1 << GameLayers.WaterSurface);
        PlaceRig(AboveGround(OrbitPosition(focus), GroundClearance, groundAndWater), focus);
    }
}
