using System.Numerics;

namespace Engine;

/// <summary>
/// Moves its object by collide-and-slide when it is told to, and at no other time. Its shape is the capsule collider on the same
/// object, held upright.
/// </summary>
[ScriptType("Engine.CharacterController", OnDemand = true), Requires(typeof(CapsuleCollider))]
public sealed class CharacterController : Behaviour
{
    private float fallSpeed;

    /// <summary>The steepest ground, in degrees, on which it stands instead of sliding down.</summary>
    [Saved, ScriptMember] public float SlopeLimit { get; set; } = 45f;

    /// <summary>Whether the last move pressed it onto ground.</summary>
    [ScriptMember] public bool IsGrounded { get; private set; }

    /// <summary>How far the last move got, per second of its frame.</summary>
    [ScriptMember] public Vector3 Velocity { get; private set; }

    /// <summary>Moves by an offset in metres, without gravity.</summary>
    [ScriptMember]
    public void Move(Vector3 motion)
    {
        var shape = GetComponent<CapsuleCollider>();
        if (shape == null)
            throw new InvalidOperationException($"The character controller of '{Name}' has lost its capsule collider.");
        var capsule = Capsule.Inside(shape.Bounds);
        var across = new Slide(capsule, motion with { Y = 0f }, time: 1f, Transform, Physics.AllLayers);
        var minGroundNormalY = MathF.Cos(SlopeLimit * Maths.DegreesToRadians);
        var vertical = new Slide(capsule.Moved(across.Displacement), Vector3.UnitY * motion.Y, time: 1f, Transform, Physics.AllLayers, minGroundNormalY);
        var moved = across.Displacement + vertical.Displacement;
        IsGrounded = vertical.HasLanded;
        Velocity = Time.DeltaTime > 0f ? moved / Time.DeltaTime : Vector3.Zero;
        Transform.Position += moved;
    }

    /// <summary>Walks for one frame at a horizontal velocity, under gravity. Returns whether it is grounded.</summary>
    [ScriptMember]
    public bool SimpleMove(Vector3 velocity)
    {
        fallSpeed = (IsGrounded ? 0f : fallSpeed) + Physics.Gravity.Y * Time.DeltaTime;
        Move((velocity with { Y = fallSpeed }) * Time.DeltaTime);
        return IsGrounded;
    }
}
