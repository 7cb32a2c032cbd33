using System.Numerics;

namespace Engine;

/// <summary>
/// A dynamic body: it moves by its velocity in each physics step and slides along what it collides with. It is an
/// upright capsule as large as the first solid collider on the object or below it; without one it collides with nothing. It never turns,
/// has neither friction nor bounce, and knows no gravity but the force that it is given.
/// </summary>
[ScriptType("Engine.CapsuleBody", OnDemand = true)]
public sealed class CapsuleBody : Behaviour
{
    private const float LedgeDepth = 0.05f; // metres

    private Vector3 force;
    private Vector3 velocityOfStep; // which the last step has left it
    private Vector3 flight; // how it flies since then, in metres per second
    private Vector3 shown; // where that has brought its object
    private Vector3 rounded; // how much of the way was too short to be added to a position far from the origin

    /// <summary>Metres per second.</summary>
    [ScriptMember, Finite] public Vector3 Velocity { get; set; }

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
        flight = Vector3.Zero;
        Physics.Bodies.Add(this);
    }

    protected override void OnDisable() => Physics.Bodies.Remove(this);

    protected override void OnFreed() => Velocity = force = Vector3.Zero;

    internal void Step(float time)
    {
        Velocity = (Velocity + force * time) * MathF.Max(1f - Drag * time, 0f);
        force = Vector3.Zero;
        (Velocity, flight) = Sweep(Velocity, time);
        velocityOfStep = Velocity;
        shown = Transform.Position;
    }

    /// <summary>Moves the object on from where it is, so that whatever else pushes or carries it adds to the flight.</summary>
    /// <param name="time">Seconds.</param>
    /// <param name="rest">The seconds that were left until the next physics step.</param>
    internal void Move(float time, float rest)
    {
        if (flight.Equals(Vector3.Zero))
            return;
        var before = Transform.Position;
        if (!before.Equals(shown))
            FlyOn(rest);
        var way = flight * time + rounded;
        Transform.Position = before + way;
        shown = Transform.Position;
        rounded = way - (shown - before);
    }

    /// <summary>
    /// Somebody has put, pushed or carried the object, and other things may be in the way there. A new velocity can slow it down at once, but
    /// drives it only from the next step on, so that all jumps are equally high.
    /// </summary>
    private void FlyOn(float time)
    {
        var next = flight + (Velocity - velocityOfStep);
        velocityOfStep = Velocity;
        flight = Sweep(Vector3.Clamp(next, Vector3.Min(flight, Vector3.Zero), Vector3.Max(flight, Vector3.Zero)), time).Flight;
    }

    /// <summary>The velocity that is left after a time in which it may collide, and how it flies meanwhile, in metres per second.</summary>
    private (Vector3 Velocity, Vector3 Flight) Sweep(Vector3 velocity, float time)
    {
        if (FindShape() is not { } shape)
            return (velocity, velocity);
        var slide = new Slide(Capsule.Inside(shape.Bounds), velocity, time, Transform, LayerMask);
        return (slide.Velocity, slide.Displacement / time);
    }

    private Collider? FindShape()
    {
        var colliders = ListPool<Collider>.Take();
        GameObject.GetComponentsInChildren(colliders);
        var shape = colliders.Find(static collider => collider is { IsTrigger: false, LeafIndex: not null });
        ListPool<Collider>.Return(colliders);
        return shape;
    }
}
