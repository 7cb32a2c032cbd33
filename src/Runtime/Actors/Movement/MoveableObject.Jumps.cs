using System.Numerics;

// Starts, steers and ends light-body flights, which ActorQingGong carries out.
public sealed partial class MoveableObject
{
    private const float LedgeClearance = 0.001f; // metres

    /// <summary>Allows light-body flight. Without it the jump members do nothing and moves follow the ground over any step.</summary>
    [ScriptMember] public bool enableQingGong;

    private ActorQingGong? qingGong;
    [OutlivesUse] private Action<QingGongState>? stateCallBack;
    private bool isSimpleJump;

    /// <summary>The forward speed while falling, in metres per second.</summary>
    [ScriptMember]
    public float JumpHorizonSpeed
    {
        get;
        set
        {
            field = value;
            if (enableQingGong)
                QingGong.forwardSpeed = value;
        }
    } = 5f;

    private ActorQingGong QingGong
    {
        get
        {
            if (qingGong != null)
                return qingGong;
            qingGong = GameObject.AddComponent<ActorQingGong>();
            qingGong.Enabled = false;
            qingGong.SetStateChangeCallBack(OnQingGongState);
            return qingGong;
        }
    }

    [ScriptMember] public static void SetGridFindWay(GridFindWay? gridFindWay) => ActorQingGong.gridFindWay = gridFindWay;

    /// <inheritdoc cref="ActorQingGong.SetLogicMap"/>
    [ScriptMember]
    public static void SetLogicMap(int origin_x, int origin_y, int width, int height) => ActorQingGong.SetLogicMap(origin_x, origin_y, width, height);

    /// <summary>Jumps straight ahead; <see cref="AdjustMoveMent"/> steers.</summary>
    [ScriptMember]
    public void Jump(ActorQingGongObject qinggongObject)
    {
        if (enableQingGong)
            StartJump(qinggongObject, isSteered: false, progress: 0f, Standing).autoJump = false;
    }

    /// <summary>Jumps and steers towards a target. An automatic jump passes borders, and stops moving forward where valid cells end.</summary>
    [ScriptMember, Finite]
    public void SimpleJump(ActorQingGongObject qinggongObject, Vector3 target, bool autoJump = false)
    {
        if (!enableQingGong)
            return;
        moveTarget = target;
        StartJump(qinggongObject, isSteered: true, progress: 0f, Standing).autoJump = autoJump;
    }

    /// <summary>Joins a steered jump in mid-air, at a world height and a fraction of its curves.</summary>
    [ScriptMember, Finite]
    public void JumpFormAir(float height, Vector3 target, ActorQingGongObject qinggongObject, float progress = 0f)
    {
        if (!enableQingGong)
            return;
        ArgumentNullException.ThrowIfNull(qinggongObject);
        moveTarget = target with { Y = height };
        var standing = Standing;
        Transform.Position = Transform.Position with { Y = height };
        Transform.LookAt(moveTarget);
        StartJump(qinggongObject, isSteered: true, progress, standing);
        LeaveGround();
    }

    [ScriptMember]
    public void ForceLanding()
    {
        if (enableQingGong && QingGong.IsActiveAndEnabled)
            QingGong.ForceLanding();
    }

    [ScriptMember, Finite]
    public void SetQingGongTarget(Vector3 target)
    {
        if (enableQingGong && isSimpleJump)
            moveTarget = target;
    }

    /// <summary>Steers a flight towards a direction given by world x and z.</summary>
    [ScriptMember]
    public void AdjustMoveMent(float fx, float fy)
    {
        if (enableQingGong && !IsOnGround)
            QingGong.AdjustMoveMent(fx, fy);
    }

    [ScriptMember]
    public void SetGravityMultiplier(float multiplier)
    {
        if (enableQingGong)
            QingGong.m_GravityMultiplier = multiplier;
    }

    [ScriptMember]
    public void SetDrag(float drag)
    {
        if (enableQingGong)
            QingGong.Drag = drag;
    }

    /// <summary>The callback gets each state of a flight after <see cref="IsOnGround"/> has followed it.</summary>
    [ScriptMember] public void SetStateChangeCallBack(Action<QingGongState>? callback) => stateCallBack = callback;

    protected override void OnPhysicsStep()
    {
        if (IsOnGround || !isSimpleJump)
            return;
        var direction = HorizontalOffsetTo(moveTarget).Normalized();
        AdjustMoveMent(direction.X, direction.Z);
    }

    private ActorQingGong StartJump(ActorQingGongObject qinggongObject, bool isSteered, float progress, Vector3 standing)
    {
        ArgumentNullException.ThrowIfNull(qinggongObject);
        isSimpleJump = isSteered;
        var flight = QingGong;
        flight.StartOffset = Transform.Position - standing;
        flight.Enabled = true;
        flight.forwardSpeed = JumpHorizonSpeed;
        flight.AddJumpForce(qinggongObject, progress);
        return flight;
    }

    private void FallOffLedge(Vector3 direction)
    {
        var flight = QingGong;
        flight.forwardSpeed = JumpHorizonSpeed;
        flight.StartOffset = placedOffset;
        LeaveGround();
        if (IsOnGround)
            return;
        // Exactly above the edge, the lower end of the capsule would stand on it.
        Transform.Position += direction * LedgeClearance;
        flight.Enabled = true;
        flight.LeaveLedge(direction);
    }

    private void LeaveGround()
    {
        if (!IsOnGround)
            return;
        var present = new PooledReference<MoveableObject>(this);
        StopMove();
        if (present.Target != null)
            StopRotate();
        // A callback that cleared, pooled or destroyed the model has ended the flight.
        if (present.Target != null)
            IsOnGround = qingGong == null;
    }

    private void OnQingGongState(QingGongState state)
    {
        var present = new PooledReference<MoveableObject>(this);
        if (state == QingGongState.OnGround)
        {
            IsOnGround = true;
            QingGong.Enabled = false;
            PutAt(Transform.Position);
            CheckForWater();
        }
        else
        {
            LeaveGround();
        }
        if (present.Target != null)
            stateCallBack.Raise(state);
    }

    private void DestroyQingGong()
    {
        if (qingGong != null)
        {
            qingGong.SetStateChangeCallBack(null);
            qingGong.Enabled = false;
            Destroy(qingGong);
        }
        qingGong = null;
    }
}
