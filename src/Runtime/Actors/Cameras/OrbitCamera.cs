using System.Numerics;
using Brennik;

/// <summary>
/// The base of the rigs that orbit a focal point which trails a target. The camera is the rig's object or a child of it. Angles are
/// pitch (positive looks down) and yaw, in degrees.
/// </summary>
[CallbackOrder(FrameOrder.CameraRig)]
public abstract class OrbitCamera : Behaviour
{
    [ScriptMember, Finite] public Vector3 TargetOffset;
    [ScriptMember] public bool AllowRotation = true;
    [ScriptMember] public bool AllowXRotation = true;
    [ScriptMember] public bool AllowYRotation = true;
    [ScriptMember, Finite] public Vector2 OriginAngle = new(45f, 10f);
    [ScriptMember, Finite] public Vector2 RotationSensitivity = new(5f, 5f);
    [ScriptMember] public float MinPitchAngle = 15f;
    [ScriptMember] public float MaxPitchAngle = 55f;
    [ScriptMember, Finite] public float RotationSmoothing = 20f;
    [ScriptMember] public bool AllowZoom = true;
    [ScriptMember] public float MaxDistance = 13f;
    [ScriptMember] public float MinDistance = 1f;
    [ScriptMember, Finite] public float ZoomSmoothing = 10f;

    // Scripts keep these four values on the rig, which doesn't read them.
    [ScriptMember] public float SmoothOffsetSpeed = 5f;
    [ScriptMember] public float MinYawAngle = -10f;
    [ScriptMember] public float MaxYawAngle = 10f;
    [ScriptMember] public bool AutoSmoothing = true;

    private protected const string FocalPointName = "CamerafocalPoint";
    private protected const float MetresPerPinchUnit = 0.03f;

    private const float DegreesPerSwipeUnit = 0.1f;
    private const float GroundProbeHeight = 1000f;
    private const float SmoothingScale = 0.5f;
    private const float MinHeadingLength = 1e-3f; // metres

    private protected Transform? focalPoint;

    /// <summary>The wanted pitch and yaw.</summary>
    private protected Vector2 angle;

    private Quaternion oldRotation = Quaternion.Identity;
    private float oldDistance;

    [Saved, ScriptMember]
    public virtual Transform? Target
    {
        get;
        set
        {
            field = value;
            MoveToTarget();
        }
    }

    /// <summary>The wanted distance from the focal point.</summary>
    [Saved, ScriptMember, Finite]
    public float Distance
    {
        get;
        set
        {
            field = value;
            DistanceChanged.Raise();
        }
    }

    /// <summary>
    /// Is carried to the target's position, so that sounds are heard from there, with the camera's left and right. The camera's own
    /// listener hears from there, too, while the camera stays where it is.
    /// </summary>
    [Saved, ScriptMember]
    public AudioListener? AudioListener
    {
        get;
        set
        {
            if (field != null)
                field.Ears = field.View = null;
            field = value;
        }
    }

    /// <summary>The camera's vertical angle in degrees; writing the same value again changes nothing.</summary>
    [ScriptMember]
    public float FieldOfView
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            SyncFieldOfView();
        }
    } = 45f;

    /// <summary>Null until there is one, or after it was cleared. One that went with its scene, while the rig was kept, is replaced.</summary>
    private protected Transform? FocalPoint
    {
        get
        {
            if (focalPoint == null && !ReferenceEquals(focalPoint, null))
            {
                focalPoint = new GameObject(FocalPointName).Transform;
                MoveToTarget();
            }
            return focalPoint;
        }
    }

    private protected Action? DistanceChanged { get; set; }

    private Quaternion WantedRotation => Rotations.Euler(angle.X, angle.Y, 0f);

    [ScriptMember] public void SyncFieldOfView() => GetComponentInChildren<Camera>().OrNull()?.FieldOfView = FieldOfView;

    [ScriptMember]
    public Tween TweenFieldOfView(float endValue, float duration) =>
        Tweens.To(() => FieldOfView, value => FieldOfView = value, endValue, duration, this).OnUpdate(SyncFieldOfView);

    /// <summary>Turns the rig by a drag, in pixels.</summary>
    [ScriptMember, Finite]
    public void Swipe(float x, float y)
    {
        if (!AllowRotation)
            return;
        if (AllowXRotation)
            SwipeVertically(y);
        if (AllowYRotation)
            angle.Y += DegreesPerSwipeUnit * RotationSensitivity.Y * x;
    }

    /// <summary>A positive delta brings the camera closer.</summary>
    [ScriptMember, Finite] public abstract void Pinch(float delta);

    /// <summary>Moves the focal point to the target at once. Rotation and distance keep their smoothing.</summary>
    [ScriptMember] public virtual void SyncImmediate() => MoveToTarget();

    /// <summary>Skips what is left of the rotation's smoothing.</summary>
    [ScriptMember] public void SyncRotation() => oldRotation = WantedRotation;

    [ScriptMember]
    public void ClampRotationAndDistance()
    {
        Distance = ClampDistance(Distance);
        angle.X = ClampPitch(angle.X);
    }

    [ScriptMember]
    public void MoveToTarget()
    {
        if (Target != null && FocalPoint is { } focus)
            focus.Position = Target.Position + Target.DirectionToWorld(TargetOffset);
    }

    protected override void OnStart()
    {
        angle = OriginAngle;
        oldDistance = Distance;
        SyncRotation();
        if (FocalPoint is { } focus)
            PlaceRig(OrbitPosition(focus.Position), focus.Position);
    }

    /// <summary>The camera's own listener goes with the camera again.</summary>
    protected override void OnDisable() => AudioListener.OrNull()?.Ears = null;

    protected override void OnDestroy()
    {
        DistanceChanged = null;
        if (focalPoint != null)
            Destroy(focalPoint.GameObject);
    }

    /// <summary>Raises a position to some height above the ground below or above it.</summary>
    private protected static Vector3 AboveGround(Vector3 position, float clearance, int layerMask)
    {
        if (Physics.Raycast(position with { Y = GroundProbeHeight }, -Vector3.UnitY, out var hit, 2f * GroundProbeHeight, layerMask))
            position.Y = MathF.Max(position.Y, hit.Point.Y + clearance);
        return position;
    }

    private protected virtual void SwipeVertically(float y) => angle.X = ClampPitch(angle.X - DegreesPerSwipeUnit * RotationSensitivity.X * y);

    private protected float ClampDistance(float distance) => Clamp(distance, MinDistance, MaxDistance);

    /// <summary>Advances the smoothing of rotation and distance by one frame.</summary>
    private protected void Smooth()
    {
        oldRotation = Rotations.Slerp(oldRotation, WantedRotation, Time.DeltaTime * RotationSmoothing * SmoothingScale);
        oldDistance += (Distance - oldDistance) * Time.DeltaTime * ZoomSmoothing * SmoothingScale;
    }

    private protected Vector3 OrbitPosition(Vector3 focus) => focus - oldDistance * Vector3.Transform(Vector3.UnitZ, oldRotation);

    private protected void PlaceRig(Vector3 position, Vector3 focus)
    {
        var toFocus = focus - position;
        // At the focal point or straight above it the direction to it has no heading.
        var hasHeading = new Vector2(toFocus.X, toFocus.Z).LengthSquared() > MinHeadingLength * MinHeadingLength;
        Transform.SetPositionAndRotation(position, hasHeading ? Rotations.Look(toFocus) : oldRotation);
    }

    private protected void CarryListener()
    {
        if (Target == null || AudioListener == null)
            return;
        var listener = AudioListener.Transform;
        var camera = (GetComponentInChildren<Camera>(includeInactive: true).OrNull() ?? (Component)this).Transform;
        AudioListener.View = camera;
        // A listener that is part of the camera or the target would take it along.
        var isFixed = camera.IsChildOf(listener) || Target.IsChildOf(listener);
        AudioListener.Ears = isFixed ? Target : null;
        if (!isFixed)
            listener.Position = Target.Position;
    }

    /// <summary>Unlike <see cref="Math.Clamp(float, float, float)"/>, accepts limits that a script has left crossed.</summary>
    private static float Clamp(float value, float min, float max) => value < min ? min : float.MinNumber(value, max);

    private float ClampPitch(float pitch) => Clamp(pitch, MinPitchAngle, MaxPitchAngle);
}
