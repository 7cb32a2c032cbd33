using System.Numerics;
using Brennik;

/// <summary>
/// Moves a model in straight lines to the points that scripts give it and turns it, in unscaled time, keeping it on the ground of its
/// walkable level. Callbacks get 0 when a move or turn was stopped, 1 when it is complete, and 2 when a step is too high.
/// </summary>
[ScriptType]
public sealed partial class MoveableObject : Behaviour
{
    private const int Stopped = 0;
    private const int Completed = 1;
    private const int Blocked = 2;

    private const float DefaultHeightDifference = 1f;
    private const float FinishedTurnAngle = 0.01f; // degrees

    /// <summary>The height in metres of a step that ends a move, or that a model falls down, while light-body flight is allowed.</summary>
    [ScriptMember] public static float heightDifference = DefaultHeightDifference;

    /// <summary>Kept for the scripts.</summary>
    [ScriptMember] public bool isWalkFree;

    /// <summary>Kept for the scripts.</summary>
    [ScriptMember] public bool checkBuilding;

    private bool moving;
    private Vector3 moveTarget;
    private float moveSpeed;
    private Action<int>? moveCallback;

    private bool rotating;
    private Quaternion rotateTarget;
    private float rotateSpeed;
    private Action<int>? rotateCallback;

    private Vector3 offset;

    /// <summary>False during a jump or fall, when moves, turns and placements are ignored.</summary>
    [ScriptMember] public bool IsOnGround { get; private set; } = true;

    [ScriptMember] public void MoveTo(float x, float y, float z, float speed) => MoveTo(new Vector3(x, y, z), speed);

    [ScriptMember]
    public void MoveTo(Vector3 target, float speed)
    {
        if (IsOnGround)
            (moveTarget, moveSpeed, moving) = (target, speed, true);
    }

    [ScriptMember] public void SetSpeed(float speed) => moveSpeed = speed;

    /// <summary>Calls back even if no move was running.</summary>
    [ScriptMember] public void StopMove() => EndMove(Stopped);

    [ScriptMember]
    public void RotateTo(float x, float y, float z, float speed, bool isImmediately = false) => RotateTo(new Vector3(x, y, z), speed, isImmediately);

    /// <summary>Turns about the vertical axis towards a point. The speed is the fraction of the remaining angle per second.</summary>
    [ScriptMember]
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

    [ScriptMember] public void SetPosition(float x, float y, float z) => SetPosition(new Vector3(x, y, z));

    /// <summary>Puts the model on the ground at a point.</summary>
    [ScriptMember]
    public void SetPosition(Vector3 position)
    {
        if (IsOnGround)
            PlaceAt(position);
    }

    [ScriptMember] public void SetRotation(float x, float y, float z) => Transform.Rotation = Rotations.Euler(x, y, z);

    [ScriptMember] public void SetRotation(Quaternion rotation) => Transform.Rotation = rotation;

    [ScriptMember] public void SetRotationOffset(float x, float y, float z) => SetRotationOffset(new Vector3(x, y, z));

    /// <summary>Adds degrees to the Euler angles.</summary>
    [ScriptMember] public void SetRotationOffset(Vector3 offset) => Transform.Rotation = Rotations.Euler(Transform.EulerAngles + offset);

    /// <summary>Sets the pitch, keeps the yaw and clears the roll.</summary>
    [ScriptMember] public void SetRotationX(float x) => SetRotation(x, Transform.EulerAngles.Y, 0f);

    /// <summary>Sets what is added to every position at which the model is placed.</summary>
    [ScriptMember]
    public void SetOffset(Vector3 offset)
    {
        this.offset = offset;
        SetPosition(Transform.Position);
    }

    [ScriptMember] public Vector3 GetOffset() => offset;

    /// <summary>Readies a pooled model for its next use. Speeds, limits of flight, the level and the culling handle stay.</summary>
    [ScriptMember]
    public void Clear()
    {
        moving = rotating = enableQingGong = checkBuilding = isFly = checkWater = isSimpleJump = isRaycastOptimize = false;
        IsInWater = false;
        IsOnGround = isVisible = true;
        offset = fly_offset = Vector3.Zero;
        moveCallback = rotateCallback = null;
        enterWaterCallBack = null;
        stateCallBack = null;
        (lastCalcRaycastHeight, lastCalcRaycastLayerMask) = (0f, -1);
        ResetHeightLimit();
        DestroyQingGong();
        cullings.Clear();
    }

    internal static void OnGameStop()
    {
        heightDifference = DefaultHeightDifference;
        SetGridFindWay(null);
        SetLogicMap(0, 0, 0, 0);
        Array.Clear(hits);
    }

    protected override void OnFrame()
    {
        if (!IsOnGround || !(moving || rotating))
            return;
        var wasRotating = rotating;
        var position = moving ? DoPosition(Transform.Position) : (Vector3?)null;
        var rotation = wasRotating && !IsDestroyed ? DoRotation(Transform.Rotation) : (Quaternion?)null;
        // A callback may have destroyed the model.
        if (IsDestroyed)
            return;
        if (position is not null && rotation is not null)
            Transform.SetPositionAndRotation(position.Value, rotation.Value);
        else if (position is not null)
            Transform.Position = position.Value;
        else if (rotation is not null)
            Transform.Rotation = rotation.Value;
    }

    protected override void OnDestroy()
    {
        srpSceneObj?.Dispose();
        DestroyQingGong();
    }

    private Vector3 HorizontalOffsetTo(Vector3 target) => (target - Transform.Position) with { Y = 0f };

    private Vector3 DoPosition(Vector3 current)
    {
        var remaining = HorizontalOffsetTo(moveTarget);
        var step = remaining.Normalized() * Time.UnscaledDeltaTime * moveSpeed;
        var next = current + step;
        if (step.LengthSquared() >= remaining.LengthSquared() || remaining.IsNear(Vector3.Zero))
        {
            next = moveTarget;
            EndMove(Completed);
            if (IsDestroyed)
                return next;
        }
        if (!enableQingGong)
            return FixToGround(next) + offset + fly_offset;

        var ground = GetNearestHeight(next);
        var height = Transform.Position.Y;
        if (height - ground > heightDifference)
        {
            FallOffLedge();
            return (next with { Y = height }) + offset + fly_offset;
        }
        if (ground - height > heightDifference)
        {
            var unchanged = Transform.Position; // it includes the offsets already
            EndMove(Blocked);
            return unchanged;
        }
        return (next with { Y = ground }) + offset + fly_offset;
    }

    private Quaternion DoRotation(Quaternion current)
    {
        var target = rotateTarget;
        var next = Rotations.Slerp(current, target, Time.UnscaledDeltaTime * rotateSpeed);
        if (Rotations.Angle(next, target) >= FinishedTurnAngle)
            return next;
        EndRotation(Completed);
        return target;
    }

    private void PlaceAt(Vector3 position)
    {
        var placed = FixToGround(position) + offset + fly_offset;
        if (!IsDestroyed)
            Transform.Position = placed;
    }

    private void EndMove(int code)
    {
        moving = false;
        Guard.Run(moveCallback, code);
    }

    private void EndRotation(int code)
    {
        rotating = false;
        Guard.Run(rotateCallback, code);
    }
}
