using System.Numerics;

// One physics step of a flight.
public sealed partial class ActorQingGong
{
    private const float StuckSpeed = 0.5f; // metres per second
    private const float MaxStuckTime = 1f;
    private const float MaxBottomlessFallTime = 3f;
    private const float ForcedLandingGravity = 4f; // a factor
    private const float MinSteeringSquared = 0.01f;
    private const float LedgeSpeed = 1.5f; // metres per second
    private const float MinLedgeCosine = -0.5f; // between the way off a ledge and that of the model
    private const float LedgeSteeringDelay = 0.3f; // seconds
    private const float MinGroundNormalY = 0.3f; // anything steeper is the face of a cliff

    // Metres.
    private const float FallRayDrop = 2f;
    private const float FallRayLength = 1000f;
    private const float GroundRayLift = 0.1f;
    private const float AnnounceDistance = 3f;
    private const float m_GroundCheckDistance = 0.3f;
    private const float BorderSampleSpacing = 0.5f;
    private const float MaxGapBelowFeet = 0.5f; // on a slope, where the body's round end touches it first

    protected override void OnPhysicsStep()
    {
        if (IsStuck() || (curState == QingGongState.Down && HasFallEnded()))
        {
            Land();
            return;
        }
        CheckGround();
        // The state callback may have ended the flight.
        if (!IsActiveAndEnabled || (m_IsGrounded && !HasCurves))
            return;
        if (verticalCurve is null)
            Body.AddForce(Physics.Gravity * m_GravityMultiplier * (isForceLand ? ForcedLandingGravity : 1f));
        if (!isForceLand)
        {
            Turn();
            UpdateForwardSpeed();
        }
        if (curState == QingGongState.Down)
            KeepOffLedge();
        if (verticalCurve is not null)
            Body.Velocity = Body.Velocity with { Y = Advance(ref verticalCurve) };
        UpdateState();
    }

    private bool IsStuck()
    {
        if (HasCurves || MathF.Abs(Body.Velocity.Y) >= StuckSpeed)
            return false;
        stuckTimer += Time.PhysicsStep;
        return stuckTimer >= MaxStuckTime;
    }

    /// <summary>A fall ends when it slows down or stops, because something was hit, or when it has had no ground below it for too long.</summary>
    private bool HasFallEnded()
    {
        if ((Body.Velocity.Y > lastFallingSpeed || Body.Velocity.Y >= 0f) && !IsSlippingOffLedge())
            return true;
        lastFallingSpeed = Body.Velocity.Y;
        if (!Physics.Raycast(Transform.Position - Vector3.UnitY * FallRayDrop, -Vector3.UnitY, out _, FallRayLength))
            downTimer += Time.PhysicsStep;
        if (downTimer <= MaxBottomlessFallTime)
            return false;
        Transform.Position = lastValidPos;
        return true;
    }

    /// <summary>Whether it was slowed down by the ledge that it has fallen off, onto which others may have pushed it back.</summary>
    private bool IsSlippingOffLedge()
    {
        var feet = Transform.Position + Vector3.UnitY * GroundRayLift;
        // Only the other side of a gap lifts it.
        if (awayFromLedge.Equals(Vector3.Zero) || Body.Velocity.Y > 0f ||
            (Physics.Raycast(feet, -Vector3.UnitY, out var ground, GroundRayLift + MaxGapBelowFeet, SolidLayers) && ground.Normal.Y > MinGroundNormalY))
            return false;
        if (ledgeTime <= 0f)
            LeaveLedge(awayFromLedge);
        return ledgeTime > 0f;
    }

    private void Land()
    {
        m_IsGrounded = true;
        // Curves that a landing cut short must not drive the next fall off a ledge.
        verticalCurve = horizonCurve = null;
        var present = new PooledReference<ActorQingGong>(this);
        if (!readyToGround)
            AnnounceLanding();
        if (present.Target != null)
            Report(QingGongState.OnGround);
    }

    private void AnnounceLanding()
    {
        readyToGround = true;
        Report(QingGongState.ReadyToGround);
    }

    private void CheckGround()
    {
        var origin = Transform.Position + Vector3.UnitY * GroundRayLift;
        var length = readyToGround ? m_GroundCheckDistance : AnnounceDistance;
        if (curState == QingGongState.Up || !Physics.Raycast(origin, -Vector3.UnitY, out _, length, SolidLayers))
            m_IsGrounded = false;
        else if (!readyToGround && verticalCurve is null)
            AnnounceLanding();
    }

    private bool IsSteered => inputDir.LengthSquared() > MinSteeringSquared;

    private void Turn()
    {
        if (!IsSteered)
            return;
        var local = Transform.DirectionToLocal(inputDir);
        Transform.Rotate(new Vector3(0f, Time.PhysicsStep * turnSpeed * MathF.Atan2(local.X, local.Z), 0f));
    }

    private void UpdateForwardSpeed()
    {
        var isFalling = curState == QingGongState.Down;
        if (isFalling)
            SetForwardVelocity(forwardSpeed);
        var step = Body.Velocity * Time.PhysicsStep;
        if (!autoJump && IsBorderAhead(step))
        {
            SetForwardVelocity(0f);
            return;
        }
        if (!isFalling && horizonCurve is not null)
            SetForwardVelocity(Advance(ref horizonCurve));
        if (autoJump && IsValidArea(Transform.Position) && !IsValidArea(Transform.Position + step))
        {
            StopForwardMove();
            autoJump = false;
        }
    }

    private void KeepOffLedge()
    {
        // Who steers may fly anywhere once he is below the edge.
        if (ledgeTime < -LedgeSteeringDelay && IsSteered)
            awayFromLedge = Vector3.Zero;
        // Once nothing of the body is above the ledge, it only mustn't fly back.
        var leastSpeed = ledgeTime > 0f ? LedgeSpeed : 0f;
        Body.Velocity += awayFromLedge * MathF.Max(leastSpeed - Vector3.Dot(Body.Velocity, awayFromLedge), 0f);
        ledgeTime -= Time.PhysicsStep;
    }

    /// <summary>Looks as far ahead as the step's squared length, so a slow model stops just inside the border cell.</summary>
    private bool IsBorderAhead(Vector3 step)
    {
        var direction = step.Normalized();
        var reach = MathF.Min(step.LengthSquared(), FallRayLength);
        for (var distance = 0f; distance <= reach; distance += BorderSampleSpacing)
        {
            if (IsBorder(Transform.Position + direction * distance))
                return true;
        }
        return false;
    }

    /// <summary>The curve's present value. A curve that has reached its end is dropped.</summary>
    private float Advance(ref AnimationCurve? curve)
    {
        var (elapsed, end) = ((float)(Time.PhysicsNow - timer), ActorQingGongObject.EndOf(curve));
        var value = curve!.Evaluate(MathF.Min(elapsed, end));
        if (elapsed >= end)
            curve = null;
        return value;
    }

    private void SetForwardVelocity(float speed) => Body.Velocity = (Transform.Forward * speed) with { Y = Body.Velocity.Y };

    private void UpdateState()
    {
        var state = Body.Velocity.Y switch
        {
            > 0f => QingGongState.Up,
            < 0f => QingGongState.Down,
            _ => curState,
        };
        if (state == curState)
            return;
        curState = state;
        if (state == QingGongState.Down)
            downTimer = 0f;
        Report(state);
    }
}
