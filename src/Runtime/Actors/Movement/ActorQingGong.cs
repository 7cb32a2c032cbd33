using System.Numerics;

/// <summary>
/// Light-body flight: flies a model with a physics body while it is off the ground. Curves drive its speeds, then gravity does.
/// <see cref="MoveableObject"/> adds it and enables it for each flight. The model needs a collider to land on anything.
/// </summary>
public sealed partial class ActorQingGong : Behaviour
{
    private const float ForcedLandingSpeed = 10f; // metres per second

    /// <summary>Metres per second while falling.</summary>
    public float forwardSpeed;

    public float m_GravityMultiplier = 1f;

    /// <summary>Degrees per second for each radian between the heading and the steering direction.</summary>
    public float turnSpeed = 1000f;

    /// <summary>Whether the flight passes borders, and stops moving forward where valid cells end.</summary>
    public bool autoJump;

    /// <summary>What lies between the place where the model stood and its position at the start of the flight.</summary>
    internal Vector3 StartOffset { get; set; }

    private CapsuleBody? m_Rigidbody;
    [OutlivesUse] private Action<QingGongState>? stateCallBack;
    private QingGongState curState;
    private bool m_IsGrounded = true;
    private bool readyToGround;
    private readonly Override<Animator, AnimatorCullingMode> alwaysAnimated = new(Animator.CullingModeState);
    private bool isForceLand;
    private Vector3 inputDir;

    private AnimationCurve? verticalCurve;
    private AnimationCurve? horizonCurve;

    /// <summary>The time on the physics clock at which the curves start.</summary>
    private double timer;
    private float stuckTimer;
    private float downTimer;
    private float lastFallingSpeed;

    /// <summary>The horizontal direction away from the ledge that the model has fallen off; zero in a jump.</summary>
    private Vector3 awayFromLedge;

    /// <summary>Seconds of falling until nothing of the body is above the ledge any more.</summary>
    private float ledgeTime;

    /// <summary>Where a fall without end is reset to: the last start on a valid cell, or the last take-off if there was no such start.</summary>
    private Vector3 lastValidPos;
    private bool hasValidStart;

    /// <summary>The fraction of its velocity that the body loses in a second.</summary>
    public float Drag
    {
        get;
        set
        {
            field = value;
            m_Rigidbody.OrNull()?.Drag = value;
        }
    }

    /// <summary>Every layer that a model can land on.</summary>
    private static int SolidLayers => ~(1 << GameLayers.Role | 1 << GameLayers.MainRole | 1 << GameLayers.Clickable);

    private CapsuleBody Body
    {
        get
        {
            if (m_Rigidbody != null)
                return m_Rigidbody;
            m_Rigidbody = GameObject.GetOrAddComponent<CapsuleBody>();
            m_Rigidbody.Drag = Drag;
            m_Rigidbody.LayerMask = SolidLayers;
            return m_Rigidbody;
        }
    }

    private bool HasCurves => verticalCurve is not null || horizonCurve is not null;

    public void SetStateChangeCallBack(Action<QingGongState>? callback) => stateCallBack = callback;

    /// <summary>Starts the curves of a jump, at a fraction of its duration.</summary>
    public void AddJumpForce(ActorQingGongObject qinggongObject, float progress = 0f)
    {
        verticalCurve = qinggongObject.ActiveVerticalCurve;
        horizonCurve = qinggongObject.ActiveHorizonCurve;
        if (qinggongObject.EnableHorizonCurve)
            inputDir = Vector3.Zero;
        timer = Time.PhysicsNow - qinggongObject.Time * progress;
        ResetProgress();
        if (IsValidArea(Transform.Position))
            (lastValidPos, hasValidStart) = (Transform.Position - StartOffset, true);
    }

    /// <summary>Drops straight down. Only the first call in a flight counts.</summary>
    public void ForceLanding()
    {
        if (isForceLand)
            return;
        isForceLand = true;
        verticalCurve = horizonCurve = null;
        Body.Velocity = new Vector3(0f, MathF.Min(Body.Velocity.Y, -ForcedLandingSpeed), 0f);
    }

    /// <summary>Breaks the flight off and puts the model back where it started.</summary>
    public void StopQinggong()
    {
        verticalCurve = horizonCurve = null;
        m_IsGrounded = true;
        curState = QingGongState.None;
        m_Rigidbody.OrNull()?.Velocity = Vector3.Zero;
        Transform.Position = lastValidPos;
        Report(QingGongState.Stop);
    }

    /// <summary>Leads the body off the edge that the model has just crossed and away from it, whichever way the model looks.</summary>
    internal void LeaveLedge(Vector3 direction)
    {
        var way = Body.FindWayOffLedge();
        var away = way.Normalized();
        // What pushes back is the other side of a gap.
        var isFree = Vector3.Dot(away, direction) > MinLedgeCosine && !away.Equals(Vector3.Zero);
        (awayFromLedge, ledgeTime) = isFree ? (away, way.Length() / LedgeSpeed) : (direction, 0f);
    }

    /// <summary>Steers towards a direction given by world x and z.</summary>
    public void AdjustMoveMent(float fx, float fy)
    {
        if (isForceLand)
            return;
        var direction = new Vector3(fx, 0f, fy);
        inputDir = direction.LengthSquared() > 1f ? direction.Normalized() : direction;
    }

    public void StopForwardMove()
    {
        horizonCurve = null;
        forwardSpeed = 0f;
        SetForwardVelocity(0f);
    }

    protected override void OnEnable()
    {
        ResetProgress();
        downTimer = 0f;
        isForceLand = autoJump = false;
        inputDir = Vector3.Zero;
        if (!hasValidStart)
            lastValidPos = Transform.Position - StartOffset;
        if (GetComponent<Animator>() is { } animator)
            alwaysAnimated.Set(animator, AnimatorCullingMode.AlwaysAnimate);
    }

    protected override void OnFreed() => hasValidStart = false;

    protected override void OnDisable()
    {
        alwaysAnimated.Clear();
        if (m_Rigidbody != null)
        {
            // It lives until the end of the frame, and must not move the model until then.
            m_Rigidbody.Enabled = false;
            Destroy(m_Rigidbody);
        }
        m_Rigidbody = null;
    }

    private void ResetProgress()
    {
        curState = QingGongState.None;
        stuckTimer = lastFallingSpeed = ledgeTime = 0f;
        awayFromLedge = Vector3.Zero;
        readyToGround = false;
    }

    private void Report(QingGongState state) => stateCallBack.Raise(state);
}
