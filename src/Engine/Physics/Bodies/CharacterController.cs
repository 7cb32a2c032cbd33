using System.Numerics;

namespace Engine;

/// <summary>
/// Moves its object by collide-and-slide when it is told to, and at no other time. It climbs stairs, and stays on the ground down stairs
/// and slopes. Its shape is the capsule collider on the same object, held upright.
/// </summary>
[ScriptType("Engine.CharacterController", OnDemand = true), Requires(typeof(CapsuleCollider))]
public sealed class CharacterController : Behaviour
{
    /// <summary>The highest step that it climbs or walks down, in metres.</summary>
    private const float MaxStepHeight = 0.35f;

    /// <summary>A step may have been reached if more of a motion is lost than this.</summary>
    private const float MinBlockedFraction = 0.1f;

    /// <summary>In radii: how far it moves onto a step at least. With less, its round end would slip off the edge.</summary>
    private const float MinStepDepth = 0.15f;

    private float fallSpeed;

    /// <summary>The steepest ground, in degrees, on which it stands instead of sliding down.</summary>
    [Saved, ScriptMember] public float SlopeLimit { get; set; } = 45f;

    /// <summary>Whether the last move pressed it onto ground.</summary>
    [ScriptMember] public bool IsGrounded { get; private set; }

    /// <summary>How far the last move got, per second of its frame.</summary>
    [ScriptMember] public Vector3 Velocity { get; private set; }

    /// <summary>Moves by an offset in metres, without gravity.</summary>
    [ScriptMember, Finite]
    public void Move(Vector3 motion)
    {
        var shape = GetComponent<CapsuleCollider>();
        if (shape == null)
            throw new InvalidOperationException($"The character controller of '{Name}' has lost its capsule collider.");
        var capsule = Capsule.Inside(shape.Bounds);
        var minGroundNormalY = MathF.Cos(SlopeLimit * Maths.DegreesToRadians);
        var stepHeight = MathF.Min(MaxStepHeight, shape.Bounds.Extents.Y);
        var isWalking = IsGrounded && motion.Y <= 0f;
        var across = motion with { Y = 0f };
        var moved = Slide(across, Vector3.Zero).Displacement;
        var blocked = (across - moved) with { Y = 0f };
        if (isWalking && blocked.Length() > MinBlockedFraction * across.Length())
            moved = Climb() ?? moved;

        var vertical = Slide(Vector3.UnitY * motion.Y, moved);
        if (isWalking && !vertical.HasLanded && Slide(-Vector3.UnitY * stepHeight, moved) is { HasLanded: true } down)
            vertical = down;
        moved += vertical.Displacement;
        IsGrounded = vertical.HasLanded;
        Velocity = Time.DeltaTime > 0f ? moved / Time.DeltaTime : Vector3.Zero;
        Transform.Position += moved;

        Slide Slide(Vector3 by, Vector3 from) =>
            new(capsule.Moved(from), by, time: 1f, Transform, Physics.AllLayers, minGroundNormalY, substepRadii: by.Y < 0f ? 0.1f : 0.5f);

        // Over the step and down onto it; null if there is nothing to stand on.
        Vector3? Climb()
        {
            var onto = moved with { Y = 0f } + blocked.Normalized() * MathF.Max(blocked.Length(), capsule.Radius * MinStepDepth);
            var raised = Slide(Vector3.UnitY * stepHeight, Vector3.Zero).Displacement;
            var over = raised + Slide(onto, raised).Displacement;
            var down = Slide(-Vector3.UnitY * raised.Y, over);
            var end = over + down.Displacement;
            return down.HasLanded && Vector3.Dot(end - moved, blocked) > 0f ? end : null;
        }
    }

    protected override void OnFreed() => fallSpeed = 0f;

    /// <summary>Walks for one frame at a horizontal velocity, under gravity. Returns whether it is grounded.</summary>
    [ScriptMember, Finite]
    public bool SimpleMove(Vector3 velocity)
    {
        fallSpeed = (IsGrounded ? 0f : fallSpeed) + Physics.Gravity.Y * Time.DeltaTime;
        Move((velocity with { Y = fallSpeed }) * Time.DeltaTime);
        return IsGrounded;
    }
}
