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
    private const float MaxPush = 1f; // metres in a frame

    private Vector3 force;
    private Vector3 velocityOfStep; // which the last step has left it
    private Vector3 start; // where its present way begins
    private Vector3 way; // how far that leads until the next step
    private float wayTime; // and in how many seconds
    private Vector3 shown; // where its object was left on it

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
        (way, start) = (Vector3.Zero, shown);
        Physics.Bodies.Add(this);
    }

    protected override void OnDisable()
    {
        Physics.Bodies.Remove(this);
        // Its velocity has told scripts that it has landed, but its object may still be above the ground.
        if (Transform.Position.Equals(shown))
            Transform.Position = start + way;
    }

    protected override void OnFreed() => Velocity = force = Vector3.Zero;

    internal void Step(float time)
    {
        var rounded = way - (shown - start); // short ways are rounded far from the origin; the next one makes up for it
        Velocity = velocityOfStep = Fly((Velocity + force * time) * MathF.Max(1f - Drag * time, 0f), time);
        way += rounded;
        force = Vector3.Zero;
    }

    /// <summary>Moves the object on from where it is, so that whatever else pushes or carries it adds to the flight.</summary>
    /// <param name="before">The seconds until the next physics step when it was last moved.</param>
    /// <param name="rest">The seconds until then now.</param>
    internal void Move(float before, float rest)
    {
        if (way.Equals(Vector3.Zero))
            return;
        if (!Transform.Position.Equals(shown))
            FlyOn(before);
        Transform.Position = start + way * (1f - rest / wayTime);
        shown = Transform.Position;
    }

    /// <summary>
    /// Somebody has put, pushed or carried the object, and other things may be in the way there. A new velocity can slow it down at once, but
    /// drives it only from the next step on, so that all jumps are equally high.
    /// </summary>
    private void FlyOn(float time)
    {
        var last = way / wayTime;
        // What is on the way to an impact can still be pushed there, but not who is put elsewhere.
        var next = Vector3.Distance(Transform.Position, shown) > MaxPush ? Velocity : last + (Velocity - velocityOfStep);
        velocityOfStep = Velocity;
        Fly(Vector3.Clamp(next, Vector3.Min(last, Vector3.Zero), Vector3.Max(last, Vector3.Zero)), time);
    }

    /// <summary>Finds its way from where the object is, and returns the velocity that is left at its end.</summary>
    private Vector3 Fly(Vector3 velocity, float time)
    {
        start = shown = Transform.Position;
        (way, wayTime) = (velocity * time, time);
        if (FindShape() is not { } shape)
            return velocity;
        var slide = new Slide(Capsule.Inside(shape.Bounds), velocity, time, Transform, LayerMask);
        way = slide.Displacement;
        return slide.Velocity;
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
