using System.Numerics;

namespace Engine;

/// <summary>
/// A dynamic body: it moves by its velocity and slides along what it collides with. It is an
/// upright capsule as large as the first solid collider on the object or below it; without one it collides with nothing. It never turns,
/// has neither friction nor bounce, and knows no gravity but the force that it is given.
/// </summary>
[ScriptType("Engine.CapsuleBody", OnDemand = true)]
public sealed class CapsuleBody : Behaviour
{
    private const float LedgeDepth = 0.05f; // metres

    /// <summary>Seconds. In less, gravity sinks what rests on the ground too little to meet it, and it would seem to fall.</summary>
    private const float MinSlideTime = 0.002f;

    /// <summary>Metres per second at which other characters push it away. A group that appears at one place spreads over some frames, and doesn't jump apart.</summary>
    private const float MaxPushSpeed = 10f;

    private readonly Descendants<Collider> colliders;
    private Vector3 force;
    private Vector3 moving; // its velocity until the next physics step
    private Vector3? next; // a new velocity, which drives it from then on
    private Vector3 rounded; // how much of its way was too short to be added to a position far from the origin

    public CapsuleBody() => colliders = new Descendants<Collider>(this);

    /// <summary>Metres per second. A new one can slow it down or end its fall at once, but drives it only from the next physics step on, so that all jumps are equally high.</summary>
    [ScriptMember, Finite]
    public Vector3 Velocity
    {
        get => next ?? moving;
        set
        {
            next = value;
            if (value.Y > 0f)
                moving.Y = MathF.Max(moving.Y, 0f);
            if (value.LengthSquared() < moving.LengthSquared())
                moving *= value.Length() / moving.Length();
        }
    }

    /// <summary>The fraction of its velocity that it loses in a second.</summary>
    [Saved, ScriptMember, Finite] public float Drag { get; set; }

    /// <summary>A bit for each layer that it collides with.</summary>
    [Saved, ScriptMember] public int LayerMask { get; set; } = Physics.AllLayers;

    /// <summary>Pushes during the next physics step. The body weighs 1, so a force is an acceleration.</summary>
    [ScriptMember, Finite] public void AddForce(Vector3 push) => force += push;

    /// <summary>
    /// The horizontal way off the edge of a ledge, on which it would stand with its lower end although its object is beyond it; zero where there
    /// is none.
    /// </summary>
    public Vector3 FindWayOffLedge()
    {
        if (FindShape() is not { } shape)
            return Vector3.Zero;
        // The face of the ledge pushes it out.
        var capsule = Capsule.Inside(shape.Bounds);
        var below = capsule.Moved(new Vector3(0f, Transform.Position.Y - capsule.A.Y - LedgeDepth, 0f));
        return new Slide(below, Vector3.Zero, 0f, Transform, LayerMask).Displacement with { Y = 0f };
    }

    protected override void OnEnable()
    {
        (next, moving, rounded) = (Velocity, Vector3.Zero, Vector3.Zero);
        Physics.Bodies.Add(this);
    }

    protected override void OnDisable() => Physics.Bodies.Remove(this);

    protected override void OnFreed() => Velocity = force = Vector3.Zero;

    internal void Step(float time)
    {
        moving = (Velocity + force * time) * MathF.Max(1f - Drag * time, 0f);
        (next, force) = (null, Vector3.Zero);
    }

    /// <summary>Moves the object on from where it is, so that whatever else pushes or carries it adds to the flight.</summary>
    internal void Move(float time)
    {
        var way = moving * time;
        if (FindShape() is { } shape)
        {
            // A shorter move slides on for a moment, to meet the ground, and then takes that part back.
            var ahead = MathF.Max(MinSlideTime - time, 0f);
            var slide = new Slide(Capsule.Inside(shape.Bounds), moving, time + ahead, Transform, LayerMask, maxPush: MaxPushSpeed * (time + ahead));
            way = slide.Displacement - slide.Velocity * ahead;
            moving = slide.Velocity;
        }
        var start = Transform.Position;
        Transform.Position = start + (way + rounded);
        rounded += way - (Transform.Position - start);
    }

    private Collider? FindShape()
    {
        Physics.Sync();
        return Array.Find(colliders.All, static collider => collider is { IsTrigger: false, LeafIndex: not null });
    }
}
