using System.Numerics;
using Brennik;

/// <summary>
/// Moves a model in straight lines to the points that scripts give it and turns it, in unscaled time, keeping it on the ground of its
/// walkable level. Callbacks get 0 when a move or turn was stopped, 1 when it is complete, and 2 when a step is too high.
/// </summary>
[ScriptType, CallbackOrder(FrameOrder.Movement)]
public sealed partial class MoveableObject : Behaviour
{
    private const int Stopped = 0;
    private const int Completed = 1;
    private const int Blocked = 2;

    /// <summary>How a step ended that leads over a ledge. Scripts hear <see cref="Stopped"/> when the model leaves the ground.</summary>
    private const int Fallen = -1;

    // In a long frame a slope would pass for a step, so the ground is followed in shorter stretches; a dash gets no more of them than this.
    private const float MaxStretch = 0.1f; // metres
    private const int MaxStretches = 40;

    private const float FinishedTurnAngle = 0.01f; // degrees

    /// <summary>Kept for the scripts.</summary>
    [ScriptMember] public bool isWalkFree;

    /// <summary>Kept for the scripts.</summary>
    [ScriptMember] public bool checkBuilding;

    private bool moving;
    private Vector3 moveTarget;
    private float moveSpeed;
    [OutlivesUse] private Action<int>? moveCallback;

    private bool rotating;
    private Quaternion rotateTarget;
    private float rotateSpeed;
    [OutlivesUse] private Action<int>? rotateCallback;

    private Vector3 offset;

    /// <summary>What the position contains of the offsets, while the model is on the ground.</summary>
    private Vector3 placedOffset;

    /// <summary>The height in metres of a step that ends a move, or that a model falls down, while light-body flight is allowed.</summary>
    [ScriptMember, OutlivesRestart] public static float heightDifference { get; set; } = 1f;

    /// <summary>False during a jump or fall, when moves, turns and placements are ignored.</summary>
    [ScriptMember] public bool IsOnGround { get; private set; } = true;

    [ScriptMember] public void MoveTo([Finite] float x, [Finite] float y, [Finite] float z, float speed) => MoveTo(new Vector3(x, y, z), speed);

    [ScriptMember]
    public void MoveTo([Finite] Vector3 target, float speed)
    {
        if (IsOnGround)
            (moveTarget, moveSpeed, moving) = (target, speed, true);
    }

    [ScriptMember] public void SetSpeed(float speed) => moveSpeed = speed;

    /// <summary>Calls back even if no move was running.</summary>
    [ScriptMember] public void StopMove() => EndMove(Stopped);

    [ScriptMember, Finite]
    public void RotateTo(float x, float y, float z, float speed, bool isImmediately = false) => RotateTo(new Vector3(x, y, z), speed, isImmediately);

    /// <summary>Turns about the vertical axis towards a point. The speed is the fraction of the remaining angle per second.</summary>
    [ScriptMember, Finite]
    public void RotateTo(Vector3 target, float speed, bool isImmediately = false)
    {
        var direction = HorizontalOffsetTo(target);
        if (!IsOnGround || direction.IsNear(Vector3.Zero))
            return;
        if (isImmediately)
        {
            Transform.Rotation = Rotations.Look(direction);
            EndRotation(Completed);
        }
        else
        {
            (rotateTarget, rotateSpeed, rotating) = (Rotations.Look(direction), speed, true);
        }
    }

    [ScriptMember] public void StopRotate() => EndRotation(Stopped);

    [ScriptMember] public void SetMoveCallback(Action<int>? callback) => moveCallback = callback;

    [ScriptMember] public void SetRotateCallback(Action<int>? callback) => rotateCallback = callback;

    [ScriptMember, Finite] public void SetPosition(float x, float y, float z) => SetPosition(new Vector3(x, y, z));

    /// <summary>Puts the model on the ground at a point.</summary>
    [ScriptMember, Finite]
    public void SetPosition(Vector3 position)
    {
        if (IsOnGround)
            PlaceAt(position);
    }

    [ScriptMember, Finite] public void SetRotation(float x, float y, float z) => Transform.Rotation = Rotations.Euler(x, y, z);

    [ScriptMember, Finite] public void SetRotation(Quaternion rotation) => Transform.Rotation = rotation;

    [ScriptMember, Finite] public void SetRotationOffset(float x, float y, float z) => SetRotationOffset(new Vector3(x, y, z));

    /// <summary>Adds degrees to the Euler angles.</summary>
    [ScriptMember, Finite] public void SetRotationOffset(Vector3 offset) => Transform.Rotation = Rotations.Euler(Transform.EulerAngles + offset);

    /// <summary>Sets the pitch, keeps the yaw and clears the roll.</summary>
    [ScriptMember, Finite] public void SetRotationX(float x) => SetRotation(x, Transform.EulerAngles.Y, 0f);

    /// <summary>Sets what is added to every position at which the model is placed.</summary>
    [ScriptMember, Finite]
    public void SetOffset(Vector3 offset)
    {
        this.offset = offset;
        SetPosition(Standing);
    }

    [ScriptMember] public Vector3 GetOffset() => offset;

    /// <summary>Readies a pooled model for its next use. Speeds, limits of flight, the level and the culling handle stay.</summary>
    [ScriptMember]
    public void Clear()
    {
        moving = rotating = enableQingGong = checkBuilding = isFly = checkWater = isSimpleJump = isRaycastOptimize = false;
        IsInWater = false;
        IsOnGround = isVisible = true;
        offset = fly_offset = placedOffset = Vector3.Zero;
        moveCallback = rotateCallback = null;
        enterWaterCallBack = null;
        stateCallBack = null;
        (lastCalcRaycastHeight, lastCalcRaycastLayerMask) = (0f, -1);
        ResetHeightLimit();
        DestroyQingGong();
        cullings.Clear();
    }

    protected override void OnFreed()
    {
        // The callbacks stay, as scripts may have set them once for all uses, but this calls none.
        moving = rotating = false;
        qingGong.OrNull()?.Enabled = false;
        IsOnGround = true;
        if (isFly)
        {
            (isFly, SetFlyHeight, fly_offset) = (false, 0f, Vector3.Zero);
            PutAt(SnapToGround(Standing));
        }
        // The pool puts it where its prefab is, without offsets.
        if (GameObject.IsPooled)
            placedOffset = Vector3.Zero;
    }

    protected override void OnFrame()
    {
        if (!IsOnGround)
            return;
        // Each step is complete before its callback, which may place, turn, launch or destroy the model.
        if (moving)
            Move();
        CheckForWater();
        if (rotating && IsOnGround && !IsDestroyed)
            Turn();
    }

    protected override void OnDestroy()
    {
        srpSceneObj?.Dispose();
        DestroyQingGong();
    }

    /// <summary>Where the model would be without its offsets. A flight moves it without them.</summary>
    private Vector3 Standing => IsOnGround ? Transform.Position - placedOffset : Transform.Position;

    private Vector3 HorizontalOffsetTo(Vector3 target) => (target - Transform.Position) with { Y = 0f };

    private void Move()
    {
        var current = Standing;
        var remaining = (moveTarget - current) with { Y = 0f };
        // Scripts divide a way by its time, which may be zero.
        var step = remaining.Normalized() * Time.UnscaledDeltaTime * float.MinNumber(moveSpeed, float.MaxValue);
        var arrives = step.LengthSquared() >= remaining.LengthSquared() || remaining.IsNear(Vector3.Zero);
        var next = arrives ? moveTarget : current + step;
        int? end = arrives ? Completed : null;
        if (enableQingGong && !IsHovering)
            end = FollowGround(current, ref next) ?? end;
        else
            next = SnapToGround(next);
        PutAt(next);
        if (end == Fallen)
        {
            // The way may end just beyond the ledge.
            var edge = Transform.Position;
            if (next.X == moveTarget.X && next.Z == moveTarget.Z)
                EndMove(Completed);
            // The callback may have placed, launched, pooled or destroyed the model.
            if (IsActiveAndEnabled && IsOnGround && Transform.Position.Equals(edge))
                FallOffLedge(remaining.Normalized());
        }
        else if (end is { } code)
        {
            EndMove(code);
        }
    }

    /// <summary>Puts the end of a step on the ground, or ends the move at a difference in height that can't be walked.</summary>
    private int? FollowGround(Vector3 current, ref Vector3 next)
    {
        var step = (next - current) with { Y = 0f };
        var stretches = Math.Clamp((int)MathF.Ceiling(step.Length() / MaxStretch), 1, MaxStretches);
        var height = current.Y;
        for (var i = 1; i <= stretches; i++)
        {
            var point = i == stretches ? next : current + step * ((float)i / stretches);
            var ground = GetNearestHeight(point, height);
            // A fall from the last millimetres of a gap would begin above its other side, and hang there.
            if (height - ground > heightDifference)
                ground = GetNearestHeight(point + step.Normalized() * (2f * LedgeClearance), height);
            if (height - ground > heightDifference)
            {
                next = point with { Y = height };
                return Fallen;
            }
            if (ground - height > heightDifference)
            {
                next = current;
                return Blocked;
            }
            height = ground;
        }
        next.Y = height;
        return null;
    }

    private void Turn()
    {
        var next = Rotations.Slerp(Transform.Rotation, rotateTarget, Time.UnscaledDeltaTime * rotateSpeed);
        var isFinished = Rotations.Angle(next, rotateTarget) < FinishedTurnAngle;
        Transform.Rotation = isFinished ? rotateTarget : next;
        if (isFinished)
            EndRotation(Completed);
    }

    private void PlaceAt(Vector3 position)
    {
        PutAt(SnapToGround(position));
        CheckForWater();
    }

    private void PutAt(Vector3 standing)
    {
        placedOffset = offset + fly_offset;
        Transform.Position = standing + placedOffset;
    }

    private void EndMove(int code)
    {
        moving = false;
        moveCallback.Raise(code);
    }

    private void EndRotation(int code)
    {
        rotating = false;
        rotateCallback.Raise(code);
    }
}
